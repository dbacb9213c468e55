#pragma once

#include <cstdint>

/// The kinds of items and what sorts of them there are. The words are those in the data.

enum class ItemType : std::int32_t {
    Unknown,
    Weapon,
    Gem,
    Clothes,
    Gold,
    Diamond,
    Key,
    Potion,
    Shield,
    Book,
    Resource,
};

enum class ItemSubType : std::int32_t {
    None,
    Armor,
    Hat,
    Pants,
    Boots,
    Ring,
    Neck,
    Gloves,
    Shield,
    Sword,
    Mace,
    Hummer,
    Axe,
    Magic,
    Boss,
    Spider,
    Christmas,
    Steel,
    SteelGood,
    Wood,
    WoodGood,
    Leather,
    LeatherGood,
    MagicStone,
    HealPotion,
    StaminaPotion,
    AntidotePotion,
    DodgePotion,
    OtherPotion,
    DamageReducePotion,
};

/// How many random effects an item has.
enum class ItemQuality : std::int32_t { Common, Good, Rare, Legendary, Epic };

/// The bags that take an item.
enum class SlotType : std::int32_t { Inventory = 1, Cloth, Weapons, Items, Gems, Potions, Count };

/// Where a human wears or holds it.
enum class ClothesSlotType : std::int32_t {
    Hat,
    Neck,
    Body,
    Gloves,
    Ring,
    Weapon,
    Shield,
    Pants,
    Shoes,
    Undefined,
};

/// `None` is nobody's: of a human who wears nothing on his body.
enum class ArmorType : std::int32_t { Light, Medium, Heavy, None, Unknown };
enum class BootsType : std::int32_t { Low, High, Unknown };
/// What clothes can hide of the figure below them.
enum class BodyPartType : std::int32_t { Head, Body, Shorts, Legs, Feet, Arms, Hands, Count };

enum class WeaponType : std::int32_t { Unknown, Sword, Mace, Hummer, Axe };
enum class HandPrefabType : std::int32_t { TwoHanded, RightHand, LeftHand };

/// Marks by which items are looked for. `Rust` and `Uniq` also bar the smith, and only what has `Chest` lies
/// in dungeons. Sets of them are the bits of `TagBit`.
enum class ItemTag : std::int32_t {
    Rust,
    Blsmth,
    Arena,
    Chest,
    Craft,
    Uniq,
    Rogue,
    Killer,
    Guard,
    IntroCorpse,
    AdvCorpse,
    StorePotions,
    BlsmthTutorial,
    ChestBoss,
    StorePotionsTutorial,
    MagicChest,
    CatInBag,
    StarterPack,
    EarlyBirdPack,
    Barbarian,
    Christmas,
    Bandit,
};
constexpr std::int32_t TagBit(ItemTag tag) {
    return 1 << static_cast<int>(tag);
}
