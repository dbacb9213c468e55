/*
 * Numbers what effects can change, the kinds of value and the stats that points go into. The names
 * count up from zero in the order written, so one put in the middle shifts the number of each
 * after it. In both enums of one byte, Count ends the run and Unknown stands apart at 255, the
 * highest number that fits.
 */
#pragma once

#include <cstdint>

/// The names of all numbers of a character.

/// What effects can change.
enum class CharacterParameterType : std::uint8_t {
    Attack,
    Armor,
    Health,
    Stamina,
    Dodge,
    CritChance,
    Crit,
    Block,
    StunChance,
    ShrineHealing,
    PotionsHealing,
    PotionsEffectAdd,
    AdditionalGold,
    ValuableItemChance,
    GemFindChance,
    DiamondFindChance,
    CarryWeight,
    StaminaRecoverSpeed,
    MoveSpeedModifier,
    ShieldKnockOutChance,
    AttackSpeedModifier,
    StaminaWasteReduce,
    PoisonResistance,
    IsWeaponWeightless,
    DamageResistance,
    AdditionalWeaponEffectChance,
    AdditionalSwordDamage,
    AdditionalMaceDamage,
    AdditionalHummerDamage,
    AdditionalAxeDamage,
    StaminaWasteHitReduce,
    BestBlockingTime,
    AdditionalBlockMoveSpeed,
    BlockStaminaWasteReduce,
    AdditionalBlock,
    AdditionalHealth,
    HitBleedingChance,
    BleedingDamagePercent,
    BleedingDuration,
    AllDamageBlockChance,
    FirstSecondAdditionalBlock,
    NoBlockingFullBlockChance,
    NoBlockingThirtyBlockChance,
    FreeBlockingShieldBlockPercent,
    AfterBlockEnemyDamageReduceChance,
    AdditionalComboAttackSpeed,
    AdditionalPowerAttackSpeed,
    BlockIgnoreChance,
    AdditionalStunTime,
    HitFractureChance,
    ThirdHitAdditionalDamage,
    SecondHitFractureChance,
    BlockingStunChance,
    LightStunBlockingTime,
    LightStunHitTime,
    LightStunHitChance,
    ArmorCorruptDamage,
    AdditionalStamina,
    AdditionalPowerCritChance,
    AdditionalPowerCrit,
    AdditionalHealing,
    AdditionalExp,
    AdditionalPotionsDurationPercent,
    RangeAttackBlockChance,
    PoisonInvulnerability,
    // How many parameters there are: 65, from Attack at 0 to PoisonInvulnerability at 64. It stays
    // right only while new names go above it.
    Count,
    Unknown = 255,
};

/// Amounts are whole; chances and multipliers are floats, 0.15 for 15 %.
enum class CharacterParameterValueType : std::int32_t { Ulong, Float, Bool };

/// What the player spends his points on.
enum class PlayerStatType : std::uint8_t {
    Strength,
    Constitution,
    Agility,
    Intelligence,
    // It is 4, since Strength is 0 and Intelligence 3; Unknown would overrun an array of this
    // size.
    Count,
    Unknown = 255
};
