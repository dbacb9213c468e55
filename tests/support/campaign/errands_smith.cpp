#include <algorithm>

#include "items/equipment/dress_item_data.h"
#include "items/inventory/clothes_slots.h"
#include "rules/balance/game_variables.h"
#include "support/campaign/belongings.h"
#include "support/campaign/errands.h"
#include "support/hero.h"
#include "support/screen.h"
#include "town/craft/craft_manager.h"

using enum ClothesSlotsIndex;
using Hero::Bags;

namespace {

/// What counts most comes first.
constexpr ClothesSlotsIndex kWorthTheWork[] = {Weapon, Shield, Body, Pants, Hat, Shoes};
constexpr std::int32_t kFewMaterials = 30;

CraftRecipeType recipes_for(const ItemData& item) {
    return dynamic_cast<const DressItemData&>(item).DressInfo().CraftType();
}

/// He keeps the diamonds for getting up once.
bool can_have_it_improved(const ItemData& item) {
    if (!item.QualityCanBeImproved() || item.ItemQuality() >= ItemQuality::Legendary) return false;
    const auto& recipe = *CraftManager::GetQualityUpRecipe(recipes_for(item), item.ItemQuality());
    std::vector<std::shared_ptr<ItemData>> gems;
    recipe.GetGems(Bags(), gems);
    return recipe.GetQualityUpPrice(item).value + GameVariables::Resurrection.DiamondsPrice <=
               Bags().Diamonds() &&
           CraftManager::CheckHasAllIngredients(Bags(), item.Level(), recipe) &&
           (recipe.GemLevel() == 0 || !gems.empty());
}

/// For all but his weapon he pays only out of a full purse.
bool can_have_it_raised(const ItemData& item) {
    if (!item.LevelCanBeIncreased() || item.Level() >= Hero::Stats().Level()) return false;
    const auto& recipe = *CraftManager::GetLevelUpRecipe(recipes_for(item));
    return recipe.GetLevelUpPrice(item).value * (item.ItemType() == ItemType::Weapon ? 1 : 3) <=
               Bags().Gold() &&
           CraftManager::CheckHasAllIngredients(Bags(), item.Level() + 1, recipe);
}

std::optional<SlotIdentifier> first_worn(bool (*is_wanted)(const ItemData&)) {
    for (const ClothesSlotsIndex place : kWorthTheWork)
        if (const auto item = Bags().GetItem(SlotOf(place)); item && is_wanted(*item)) return SlotOf(place);
    return {};
}

}  // namespace

/// One thing at a visit, while his materials run low.
void Errands::melt() {
    const auto is_material = [](const ItemData& item) { return item.ItemType() == ItemType::Resource; };
    if (Belongings::Count(SlotType::Items, is_material) >= kFewMaterials) return;
    const auto scrap = Belongings::Find(SlotType::Weapons, [this](const ItemData& item) {
        return item.CanBeMelted() && !temper.IsWorthKeeping(item) && Bags().Gold() > item.SellPrice().value;
    });
    if (scrap) order_work(true, *scrap, "BottomButton");
}

void Errands::improve() {
    while (const auto slot = first_worn(can_have_it_improved)) order_work(false, *slot, "BottomButton");
    while (const auto slot = first_worn(can_have_it_raised)) order_work(false, *slot, "TopButton");
}

void Errands::order_work(bool is_melting, SlotIdentifier slot, std::string_view button) {
    auto listed = Belongings::Slots({SlotType::Cloth, SlotType::Weapons});
    std::erase_if(listed, [is_melting](SlotIdentifier other) {
        const ItemData& item = *Bags().GetItem(other);
        return other == SlotOf(Neck) ||
               !(is_melting ? item.CanBeMelted() : item.LevelCanBeIncreased() || item.QualityCanBeImproved());
    });
    hand.Open(BuildingType::Blacksmith, "Smithy");
    hand.Press(is_melting ? "Melt/ModeButton" : "Upgrade/ModeButton");
    hand.PressInList("CraftTab/SlotsContainer", std::ranges::find(listed, slot) - listed.begin());
    hand.Press("ItemInfo/" + std::string(button));
    hand.Press("WorkButton");
    if (Screen::Find("MessageWindow"))
        throw ScriptedPlayer::Stuck("the smith refuses: " + Screen::TextOf("MessageWindow/Body/Text"));
}
