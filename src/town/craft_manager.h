#pragma once

#include <cstdint>
#include <string_view>

/// What the smith needs for an item, main material first.
enum class CraftRecipeType : std::int32_t {
    Unknown,
    SteelWood,
    SteelLeather,
    WoodLeather,
    WoodSteel,
    LeatherSteel,
};

/// What raising, improving and melting of items costs and gives. Placeholder: there are no recipes.
namespace CraftManager {

CraftRecipeType GetRecipeType(std::string_view text);

}  // namespace CraftManager
