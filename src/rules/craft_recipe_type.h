#pragma once

#include <cstdint>

/// What the smith needs for an item, main material first.
enum class CraftRecipeType : std::int32_t {
    Unknown,
    SteelWood,
    SteelLeather,
    WoodLeather,
    WoodSteel,
    LeatherSteel,
};
