#pragma once

#include <cstdint>

/// Where the item is that a panel shows. It decides what can be done with it.
enum class ItemState : std::int32_t {
    Unknown,
    World,
    Inventory,
    Dressed,
    Chest,
    Store,
    TownChest,
    DressedStore,
    Loot,
    Upgrade,
    UpgradeDressed,
    OnBack,
};
