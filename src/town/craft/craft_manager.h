#pragma once

#include <cstdint>
#include <string_view>

#include "rules/craft_recipe_type.h"
#include "town/craft/craft_type_recipes.h"

/// The smith's recipes, by the materials of an item. His windows do the work.
namespace CraftManager {

using CraftRecipe = CraftTypeRecipes::CraftRecipe;

void Reset();
/// The document "Craft". Throws an AssetLoadException.
void Load(const XmlNode& root);
/// `Unknown` for any other word.
CraftRecipeType GetRecipeType(std::string_view text);

// By what the item is before the work. Null when there is none; the miss is logged.
const CraftRecipe* GetQualityUpRecipe(CraftRecipeType type, ItemQuality quality);
const CraftRecipe* GetEpicImproveRecipe(CraftRecipeType type, std::int32_t epic_level);
const CraftRecipe* GetMeltRecipe(CraftRecipeType type, ItemQuality quality, std::int32_t epic_level);
const CraftRecipe* GetLevelUpRecipe(CraftRecipeType type);

bool CheckHasAllIngredients(const Inventory& inventory, std::uint64_t level, const CraftRecipe& recipe);
void UseIngredients(Inventory& inventory, std::uint64_t level, const CraftRecipe& recipe);

}  // namespace CraftManager
