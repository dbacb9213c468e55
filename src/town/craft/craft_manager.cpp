#include "town/craft/craft_manager.h"

#include <algorithm>
#include <map>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"

namespace CraftManager {
namespace {

std::map<CraftRecipeType, CraftTypeRecipes> craft_recipes;

void load_recipes(const XmlNode& element) {
    const CraftRecipeType type = GetRecipeType(XmlExtensions::GetAttributeString(element, "type"));
    if (type == CraftRecipeType::Unknown) throw AssetLoadException("CraftManager::Load: unknown recipe type");
    const std::string name(engine::EnumText(type));
    CraftTypeRecipes recipes;
    try {
        recipes.Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("CraftManager::Load: can't load recipes for type " + name);
        throw;
    }
    if (!craft_recipes.emplace(type, std::move(recipes)).second)
        throw AssetLoadException("CraftManager::Load: dublicate recipe type = " + name);
}

const CraftTypeRecipes* find_recipes(CraftRecipeType type) {
    if (const auto found = craft_recipes.find(type); found != craft_recipes.end()) return &found->second;
    GameLog::Error("Can't find recipes " + std::string(engine::EnumText(type)));
    return nullptr;
}

}  // namespace

void Reset() {
    craft_recipes.clear();
}

void Load(const XmlNode& root) {
    if (root.name != "Craft") throw AssetLoadException("CraftManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children)
        if (child.name == "Recipes") load_recipes(child);
}

CraftRecipeType GetRecipeType(std::string_view text) {
    return Words::Parse<CraftRecipeType>(text).value_or(CraftRecipeType::Unknown);
}

const CraftRecipe* GetQualityUpRecipe(CraftRecipeType type, ItemQuality quality) {
    const CraftTypeRecipes* const recipes = find_recipes(type);
    return recipes ? recipes->GetQualityUpRecipe(quality) : nullptr;
}

const CraftRecipe* GetEpicImproveRecipe(CraftRecipeType type, std::int32_t epic_level) {
    const CraftTypeRecipes* const recipes = find_recipes(type);
    return recipes ? recipes->GetEpicImproveRecipe(epic_level) : nullptr;
}

const CraftRecipe* GetMeltRecipe(CraftRecipeType type, ItemQuality quality, std::int32_t epic_level) {
    const CraftTypeRecipes* const recipes = find_recipes(type);
    return recipes ? recipes->GetMeltRecipe(quality, epic_level) : nullptr;
}

const CraftRecipe* GetLevelUpRecipe(CraftRecipeType type) {
    const CraftTypeRecipes* const recipes = find_recipes(type);
    return recipes ? &recipes->GetLevelUpRecipe() : nullptr;
}

bool CheckHasAllIngredients(const Inventory& inventory, std::uint64_t level, const CraftRecipe& recipe) {
    return std::ranges::all_of(
        recipe.Ingredients(), [&](const auto& ingredient) { return ingredient.HasEnough(inventory, level); });
}

void UseIngredients(Inventory& inventory, std::uint64_t level, const CraftRecipe& recipe) {
    for (const auto& ingredient : recipe.Ingredients()) ingredient.UseIngredients(inventory, level);
}

}  // namespace CraftManager
