#pragma once

#include <cstdint>

#include "core/engine_types.h"
#include "core/texts/ranges.h"

/// The numbers behind the rules of the game, from the document "GameVariables". What it leaves out keeps the
/// value given here. Read them like this: GameVariables::Stamina.RecoverTime.
/// Percents, chances and multipliers are fractions, times are seconds.
namespace GameVariables {

void Reset();
void Load(const XmlNode& root);

struct StatsValues {
    std::uint64_t StartStats = 5;  // of each stat
    std::uint64_t StatPointsOnLevel = 3;
    std::uint64_t SkillPointsOnLevel = 3;
    float ShrineHealingBase = 0.2f;
    float ResurrectionHpPercent = 0.3f;
    // What the player carries, as a part of what he can carry.
    float GoodWeight = 0.5f;
    float OverweightLowerSpeed = 1.15f;
    float OverweightNoRun = 1.3f;
    float OverweightNoMove = 1.6f;
    float NoShieldAttackSpeedModifier = 1.2f;
    float PotionHealEffectAddedByIntelligence = 0.0025f;  // for each point of Intelligence
    float PotionDurationPercentAddedByIntelligence = 0.01f;
    float BestBlockingBaseTime = 0.7f;
    float MiddleBlockingTime = 1.5f;          // a longer block costs stamina
    float LongBlockingStaminaWasteSpeed = 2;  // for each second
    float BlockStaminaUse = 10;               // for each blocked hit
    float StrikeRecoveryTime = 0.6f;          // in which an attacker draws his weapon back
    float AfterSuccessBlockEffectsTime = 2.5f;
    float RangeAttackWeaponBlockChance = 0.5f;  // a shield always blocks a shot
    float ArmorEnemyLevelCoeff = 10;            // armour absorbs armour / (this * attacker's level + armour)

    static float ClampMoveSpeedModifier(float modifier);
    static float ClampAttackSpeedModifier(float modifier);
};

struct StaminaValues {
    float RecoverTime = 8;  // from empty to full
    float Tired = 0.15f;
    float NoShieldWasteReduce = 0.2f;
    float ZeroRecoverDelay = 0.5f;
    float AfterAttackRecoverDelay = 0.1f;
};

struct PlayerToEnemyEffectsValues {
    float BaseBleedingDamagePercent = 0.5f;
    float BaseBleedingDuration = 15;
    float BleedingTickPeriod = 3;
    float AfterBlockEnemyDamageReducePercent = -0.05f;  // added to the attacker's attack
    float AfterBlockEnemyDamageReduceDuration = 10;
    float AxeArmorCorruptDuration = 5;
    std::int32_t AxeArmorCorruptMaxStacks = 5;
};

struct EnemyToPlayerEffectsValues {
    float BleedingDamagePercent = 2;
    float BleedingDuration = 180;
    float BleedingTickPeriod = 5;
    float AxeArmorCorruptDuration = 3;
    std::int32_t AxeArmorCorruptMaxStacks = 5;
};

struct AIValues {
    float SpawnRadius = 15;
    float NoBlockAfterShieldDropTime = 1.2f;
    float BlockChance = 0.8f;
    std::uint64_t ItemsLevelGenerationSpread = 2;

    float SpawnRadiusSqr() const { return SpawnRadius * SpawnRadius; }
};

/// Weights by which items are compared.
struct PowerValues {
    float EffectsCoeff = 0.5f;
    float DpsCoeff = 100;
    float WeaponBlockCoeff = 10;
    float ShieldsBlockCoeff = 20;
    float LightShieldsCoeff = 2;
    float MediumShieldsCoeff = 1.5f;
    float HeavyShieldsCoeff = 1;
    float ClothesArmorCoeff = 50;
    float LightArmorCoeff = 2;
    float MediumArmorCoeff = 1.5f;
    float HeavyArmorCoeff = 1;
};

/// The fight in which a weapon's damage per second is reckoned.
struct WeaponDPSValues {
    static constexpr float AnimationDuration = 0.933f;
    float CalcTime = 210;
    std::uint64_t CalcStamina = 400;
};

/// Short lines over the player's head.
struct HeadMessagesValues {
    float LowOverweightMessageCooldown = 30;
    float MaxOverweightMessageCooldown = 5;
    float LowHpMessageCooldown = 120;
    float PoisonedMessageCooldown = 60;
    float UsePotionMessageCooldown = 60;
    float ShrineMessageCooldown = 10;
    float MessageDisplayDuration = 3.5f;
    Color TextColor{0.772549f, 0.7215686f, 0.5215687f, 1};
    double HpPercentToShowHpMessage = 0.2f;
    double HpPercentToShowPoisonMessage = 0.5;
};

struct GUIPopupMessagesValues {
    float MessageDisplayDuration = 3;
};

struct StoreValues {
    std::uint64_t ItemsGenerationLevelSpread = 4;
    std::uint64_t DiamondGoldExchangeRate = 1000;
    double SellPriceDivider = 3;
    double DiamondsSellPriceDivider = 2;
    std::uint64_t StoreRefreshDiamonds = 1;
    std::int32_t MaxRefreshes = 2;
};

struct ResurrectionValues {
    std::uint64_t DiamondsPrice = 30;
    std::uint8_t LevelAttempts = 1;
    // Places where the player could rise again are noted while he walks.
    float SavePeriod = 3;
    float DistanceEps = 10;
    float MaxSaveTime = 300;
    float CheckEnemyRadius = 10;
};

struct OtherValues {
    std::uint16_t FreeWeaponId = 1100;  // for a player who enters a dungeon without any weapon of use
    std::uint64_t SkillsResetDiamondsCount = 1;
    float ShieldKnockOutSpeedAmplify = 3;
    float PainSoundChance = 0.5f;
    std::int32_t MinPlayerLevelToShowInterAds = 3;
    std::int32_t FacebookDiamondsReward = 10;
    // An invitation comes at the first level and then every so many levels; never again with 0.
    std::uint64_t FacebookPopUpFirstLevel = 3;
    std::uint64_t FacebookPopUpPeriod = 3;
    std::uint64_t RateUsPopUpFirstLevel = 4;
    std::uint64_t RateUsPopUpPeriod = 3;
    std::uint64_t MinPlayerLevelToShowTownRewardButton = 4;
    float TownRewardButtonSecondsDelay = 43200;
    float DungeonRewardButtonSecondsDelay = 300;
    float DungeonRewardButtonPlayerHpPercent = 0.15f;
    float DungeonRewardButtonShowSeconds = 30;
    float PopUpsStartShowDelay = 1;
    float PopUpsBetweenShowDelay = 5;
    std::uint64_t StatsFirstResetDiamondsPrice = 10;
    std::uint64_t StatsSecondResetDiamondsPrice = 20;
    std::uint64_t StatsThirdResetDiamondsPrice = 30;  // and all later ones
    float FriendlyGroupDamageResistance = 0.9f;
};

struct ItemValues {
    double PriceFirstCoeff = 1.1;   // growth with each level
    float PriceSecondCoeff = 0.5f;  // added with each level
    float PriceSimpleEffectCoeff = 0.15f;
    float PriceMagicEffectCoeff = 0.2f;
    std::int32_t GemStarsCount = 3;
    std::int32_t GemCombineCount = 3;
    std::uint64_t MaxIncreaseLevel = 5;
    float IntelligenceBookEffect = 0.03f;
};

/// What lies in a dungeon, by how far the player's level is above that of the dungeon. The four bands leave
/// out their upper bound; the amounts for them include it, except that of the books.
struct LevelLootGenerationValues {
    RangeInt PlayerLevelIsTooHigh{5, INT32_MAX};
    RangeInt PlayerLevelFits{-3, 5};
    RangeInt PlayerLevelIsLess{-6, -3};
    RangeInt PlayerLevelIsTooSmall{INT32_MIN, -6};
    RangeInt GemsPlayerLevelIsTooHigh{0, 1};
    RangeInt GemsPlayerLevelFits{1, 2};
    RangeInt GemsPlayerLevelIsLess{1, 3};
    RangeInt GemsPlayerLevelIsTooSmall{1, 4};
    RangeInt DiamondsPlayerLevelIsTooHigh{0, 0};
    RangeInt DiamondsPlayerLevelFits{1, 1};
    RangeInt DiamondsPlayerLevelIsLess{1, 2};
    RangeInt DiamondsPlayerLevelIsTooSmall{1, 3};
    RangeInt MagicKeysPlayerLevelIsTooHigh{0, 0};
    RangeInt MagicKeysPlayerLevelFits{1, 1};
    RangeInt MagicKeysPlayerLevelIsLess{1, 1};
    RangeInt MagicKeysPlayerLevelIsTooSmall{1, 1};
    std::int32_t PlayerEarlyLevel = 5;  // the last one with a spread of its own
    RangeInt PlayerItemsEarlyLevelSpread{-2, 2};
    RangeInt CommonItemsLevelSpread{-1, 4};
    RangeInt TopItemsLevelSpread{-3, 3};
    RangeUlong GoldBase{150, 300};
    std::uint64_t GoldLevelAdd = 50;
    RangeFloat TopChestsGoldPercent{0.2f, 0.3f};
    RangeFloat RegularChestsGoldPercent{0.5f, 0.7f};
    RangeInt BooksPlayerLevelIsTooHigh{0, 0};
    RangeInt BooksPlayerLevelFits{1, 1};
    RangeInt BooksPlayerLevelIsLess{1, 1};
    RangeInt BooksPlayerLevelIsTooSmall{1, 1};
    std::int32_t PotionsCount = 4;
    float PlayerLevelItemChance = 0.4f;  // that an item has exactly the player's level
};

struct MagicChestValues {
    std::int32_t FirstButtonOpenCount = 1;
    std::int32_t FirstButtonDiamondsPrice = 300;
    std::int32_t FirstButtonKeysPrice = 1;
    std::int32_t SecondButtonOpenCount = 10;
    std::int32_t SecondButtonDiamondsPrice = 2600;
    std::int32_t SecondButtonKeysPrice = 10;
};

struct ChristmasChestValues : MagicChestValues {
    std::int32_t OpensToEpic = 20;
    std::int32_t LevelGeneraionSpread = 2;
};

struct ArenaValues {
    std::int32_t WarmupMaxAttempts = 5;
    std::int32_t MaxAttempts = 3;  // of each other kind of fight
    float RefreshPeriod = 28800;
    std::int32_t RefreshDiamonds = 1;
    std::int32_t MaxRefreshes = 2;
    std::int32_t WinMultiplier = 2;
    RangeFloat LoseGoldRangeMultiplier{0.15f, 0.45f};
    float LoseDiamondsMultiplier = 0;
    float LoseExpMultiplier = 0.3f;
    std::int32_t GoldCompetitionBetMultiplier = 10;
    std::int32_t DiamondsBet = 5;
    std::int32_t BaseWarmupDifficulty = -4;
    std::int32_t BaseCompetitionDifficulty = 10;
    std::uint64_t AdditionalCompetitionDifficulty = 2;
    std::uint64_t AdditionalUnrealDifficulty = 5;

    /// The part of the gold bet that a loser gets back; another one each time.
    float LoseGoldMultiplier() const { return LoseGoldRangeMultiplier.Rand(); }
};

struct SalaryValues {
    std::uint64_t GoldBase = 200;
    std::uint64_t GoldPlayerLevelMultiplier = 50;
    std::uint64_t GoldSalaryDayMultiplier = 50;
    std::int32_t MaxStackDays = 7;
};

extern const StatsValues& Stats;
extern const StaminaValues& Stamina;
extern const PlayerToEnemyEffectsValues& PlayerToEnemyEffects;
extern const EnemyToPlayerEffectsValues& EnemyToPlayerEffects;
extern const AIValues& AI;
extern const PowerValues& Power;
extern const WeaponDPSValues& WeaponDPS;
extern const HeadMessagesValues& HeadMessages;
extern const GUIPopupMessagesValues& GUIPopupMessages;
extern const StoreValues& Store;
extern const ResurrectionValues& Resurrection;
extern const OtherValues& Other;
extern const ItemValues& Item;
extern const LevelLootGenerationValues& LevelLootGeneration;
extern const MagicChestValues& MagicChest;
extern const ChristmasChestValues& ChristmasChest;
extern const ArenaValues& Arena;
extern const SalaryValues& Salary;

/// Fixed values that no document changes.
namespace ScriptValues {
inline constexpr int EditorEffectTypeCount = 66;
inline constexpr int TownChestNumSlots = 12;
inline constexpr float AutoKillHeight = -2;
}  // namespace ScriptValues

}  // namespace GameVariables
