#pragma once

#include <cstdint>

/// The kinds of items. The words are those in the data.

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
