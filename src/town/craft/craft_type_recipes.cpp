#include "town/craft/craft_type_recipes.h"

#include <algorithm>
#include <limits>
#include <string>
#include <string_view>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/amounts.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "items/items_manager.h"

namespace {

using CraftRecipe = CraftTypeRecipes::CraftRecipe;
using CraftIngredient = CraftTypeRecipes::CraftIngredient;

/// In the order in which ingredients are taken. What the hero wears is never one.
constexpr SlotType kIngredientBags[] = {SlotType::Potions, SlotType::Items, SlotType::Gems, SlotType::Weapons,
                                        SlotType::Inventory};

ItemQuality read_quality(const XmlNode& element, std::string_view attribute) {
    return ItemInfo::GetItemQuality(XmlExtensions::GetAttributeString(element, attribute));
}

std::int32_t read_epic_level(const XmlNode& element, std::string_view attribute) {
    return XmlExtensions::GetAttributeUShort(element, attribute);
}

template <class Key>
void load_section(const XmlNode& section, std::string_view attribute,
                  Key (*read_key)(const XmlNode&, std::string_view), std::map<Key, CraftRecipe>& recipes) {
    for (const XmlNode& child : section.children) {
        if (child.name != "Ingredients") continue;
        const auto [place, is_new] = recipes.try_emplace(read_key(child, attribute));
        if (!is_new)
            throw AssetLoadException("CraftRecipes::Load: dublicate " + std::string(attribute) + " in " +
                                     section.name + " recipes Ingredients");
        place->second.Load(child);
    }
}

template <class Key>
const CraftRecipe* find_recipe(const std::map<Key, CraftRecipe>& recipes, Key key, const std::string& miss) {
    if (const auto found = recipes.find(key); found != recipes.end()) return &found->second;
    if constexpr (std::is_enum_v<Key>)
        GameLog::Error("CraftTypeRecipes::" + miss + std::string(engine::EnumText(key)));
    else
        GameLog::Error("CraftTypeRecipes::" + miss + std::to_string(key));
    return nullptr;
}

}  // namespace

CraftIngredient::CraftIngredient(const XmlNode& element) {
    query.Load(element);
    level = XmlExtensions::GetAttributeUlong(element, "level", level);
    count = XmlExtensions::GetAttributeInt(element, "count", count);
    level_koeff = XmlExtensions::GetAttributeFloat(element, "levelCoeff");

    // A query for nothing matches everything: the smith would take whatever lies in the bags.
    const std::string place = "CraftIngredient::Load: the query in line " + std::to_string(element.line);
    if (!query.IsValid()) throw AssetLoadException(place + " asks for no item");
    if (count < 0 || level_koeff < 0)
        throw AssetLoadException(place + " has a count or a levelCoeff below 0");
}

bool CraftIngredient::HasEnough(const Inventory& inventory, std::uint64_t item_level) const {
    return owned(inventory) >= needed(item_level);
}

CraftIngredient::Stock CraftIngredient::GetCraftIngredient(const Inventory& inventory,
                                                           std::uint64_t item_level) const {
    for (auto bag = static_cast<int>(SlotType::Inventory); bag <= static_cast<int>(SlotType::Potions); ++bag)
        if (const auto item = inventory.GetItem(static_cast<SlotType>(bag), query))
            return {&item->Info(), owned(inventory), needed(item_level)};
    return {ItemsManager::GetRandomInfo(query), 0, needed(item_level)};
}

CraftIngredient::Yield CraftIngredient::GetMeltIngredient(std::uint64_t item_level) const {
    return {ItemsManager::GetRandomInfo(query), needed(item_level)};
}

void CraftIngredient::UseIngredients(Inventory& inventory, std::uint64_t item_level) const {
    std::int32_t missing = needed(item_level);
    for (const SlotType bag : kIngredientBags)
        if (missing > 0) missing -= inventory.TakeItems(bag, query, level, missing);
}

std::int32_t CraftIngredient::needed(std::uint64_t item_level) const {
    constexpr std::uint64_t kMost = std::numeric_limits<std::int32_t>::max();
    const std::uint64_t more = Amounts::Scale(item_level, level_koeff);
    return static_cast<std::int32_t>(std::min(Amounts::Add(static_cast<std::uint64_t>(count), more), kMost));
}

std::int32_t CraftIngredient::owned(const Inventory& inventory) const {
    std::int32_t sum = 0;
    for (const SlotType bag : kIngredientBags) sum += inventory.GetNumItems(bag, query, level);
    return sum;
}

void CraftRecipe::Load(const XmlNode& element) {
    ingredients.clear();
    gold_level_koeff = 0;
    gem_level = 0;
    price.Load(element);
    for (const XmlNode& child : element.children) {
        if (child.name == "Price")
            gold_level_koeff = XmlExtensions::GetAttributeFloat(child, "goldCoeff", gold_level_koeff);
        if (child.name == "Query") ingredients.emplace_back(child);
        if (child.name == "Gem") gem_level = XmlExtensions::GetAttributeUlong(child, "level");
    }
}

Price CraftRecipe::GetLevelUpPrice(const ItemData& item) const {
    const auto next_level = static_cast<float>(Amounts::Add(item.Level(), 1));
    return {Amounts::Whole(gold_level_koeff * next_level * next_level), CurrencyType::Gold};
}

CraftPrice CraftRecipe::GetMeltPrice(const ItemData& item) const {
    return {Amounts::Scale(item.Level(), gold_level_koeff), price.value};
}

void CraftRecipe::GetGems(const Inventory& inventory, std::vector<std::shared_ptr<ItemData>>& gems) const {
    if (gem_level == 0) return;
    const ItemQuery query{.QualityRange = {ItemQuality::Common, ItemQuality::Common},
                          .Types = ItemQuery::GetTypeValue(ItemType::Gem)};
    const auto found = inventory.GetItems(SlotType::Gems, query, gem_level);
    gems.insert(gems.end(), found.begin(), found.end());
}

void CraftTypeRecipes::Load(const XmlNode& element) {
    quality_up_recepies.clear();
    epic_improve_recepies.clear();
    melt_recepies.clear();
    epic_melt_recepies.clear();
    for (const XmlNode& section : element.children) {
        if (section.name == "QualityUp") {
            load_section(section, "startQuality", read_quality, quality_up_recepies);
        } else if (section.name == "EpicImprove") {
            load_section(section, "startEpicLevel", read_epic_level, epic_improve_recepies);
        } else if (section.name == "LevelUp") {
            if (const XmlNode* recipe = XmlExtensions::Find(section, "Ingredients"))
                level_up_recipe.Load(*recipe);
        } else if (section.name == "Melt") {
            load_section(section, "quality", read_quality, melt_recepies);
        } else if (section.name == "EpicMelt") {
            load_section(section, "epicLevel", read_epic_level, epic_melt_recepies);
        }
    }
}

const CraftRecipe* CraftTypeRecipes::GetQualityUpRecipe(ItemQuality start_quality) const {
    return find_recipe(quality_up_recepies, start_quality,
                       "GetQualityUpRecipe: can't find recipe for start_quality ");
}

const CraftRecipe* CraftTypeRecipes::GetEpicImproveRecipe(std::int32_t start_epic_level) const {
    return find_recipe(epic_improve_recepies, start_epic_level,
                       "GetEpicImproveRecipe: can't find recipe for start_epic_level ");
}

const CraftRecipe* CraftTypeRecipes::GetMeltRecipe(ItemQuality quality, std::int32_t epic_level) const {
    if (quality == ItemQuality::Epic)
        return find_recipe(epic_melt_recepies, epic_level,
                           "GetMeltRecipe: can't find recipe for epic level ");
    return find_recipe(melt_recepies, quality, "GetMeltRecipe: can't find recipe for start_quality ");
}
