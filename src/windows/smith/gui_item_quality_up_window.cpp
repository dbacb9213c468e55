#include "windows/smith/gui_item_quality_up_window.h"

#include <algorithm>
#include <string>

#include "characters/game_player.h"
#include "core/texts/colored.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "items/items_manager.h"
#include "services/statistics/metrics.h"
#include "town/craft/craft_manager.h"
#include "windows/items/item_values.h"

namespace {

constexpr float kUnneededGemAlpha = 0.25f;
constexpr Color kUnneededGemColor{0.5f, 0.5f, 0.5f, 1};

/// Null when it has none.
std::shared_ptr<ItemData> roll_next_form(const DressItemInfo& info) {
    const auto* const next = ItemsManager::GetInfo<DressItemInfo>(info.EpicImprovedId());
    return next ? next->CreateRandomData() : nullptr;
}

void show_quality(engine::Text* text, ItemQuality quality) {
    GUIParts::SetText(text, ItemInfo::GetItemQualityString(quality),
                      GameGUIBase::GetItemQualityColor(quality));
}

std::string main_value_of(const ItemData& form) {
    return MainValueText(static_cast<const DressItemInfo&>(form.Info()), form.Level());
}

}  // namespace

void GUIItemQualityUpWindow::Init() {
    GUISmithWindow::Init();
    on_click(leftArrow, [this] { step_gem(-1); });
    on_click(rightArrow, [this] { step_gem(1); });
    if (diamondCount) default_count_color = diamondCount->GetColor();
}

void GUIItemQualityUpWindow::Describe(engine::Fields& fields) {
    GUISmithWindow::Describe(fields);
    fields("normalLayout", normalLayout);
    fields("qualityBeforeText", qualityBeforeText);
    fields("qualityAfterText", qualityAfterText);
    fields("randomEffectText", randomEffectText);
    fields("epicLayout", epicLayout);
    fields("itemBeforeSlot", itemBeforeSlot);
    fields("itemAfterSlot", itemAfterSlot);
    fields("formBeforeText", formBeforeText);
    fields("formAfterText", formAfterText);
    fields("diamondCount", diamondCount);
    fields("gemChoice", gemChoice);
    fields("leftArrow", leftArrow);
    fields("rightArrow", rightArrow);
    fields("gemSlotBackgroundImage", gemSlotBackgroundImage);
    fields("gemSlot", gemSlot);
    fields("qualityUpButton", action_button);
}

const GUISmithWindow::CraftRecipe* GUIItemQualityUpWindow::find_recipe() {
    const DressItemInfo& info = item->DressInfo();
    const bool is_epic = item->ItemQuality() == ItemQuality::Epic;
    epic_improve_item = is_epic ? roll_next_form(info) : nullptr;
    if (!is_epic) return CraftManager::GetQualityUpRecipe(info.CraftType(), item->ItemQuality());
    return epic_improve_item ? CraftManager::GetEpicImproveRecipe(info.CraftType(), info.EpicLevel())
                             : nullptr;
}

void GUIItemQualityUpWindow::show_work() {
    const bool is_epic = item->ItemQuality() == ItemQuality::Epic;
    GUIParts::SetActive(normalLayout, !is_epic);
    GUIParts::SetActive(epicLayout, is_epic);
    is_epic ? show_next_form() : show_next_quality();

    recipe_price = recipe ? recipe->GetQualityUpPrice(*item) : Price{};
    GUIParts::SetText(diamondCount,
                      std::to_string(recipe_price.value) + "/" + std::to_string(bags().Diamonds()),
                      lack_color(bags().Diamonds(), recipe_price.value, default_count_color));
    show_ingredients(item->Level());
    offer_gems();
}

bool GUIItemQualityUpWindow::do_work() {
    if (epic_improve_item && !check_player_level(epic_improve_item->Level())) return false;
    const std::shared_ptr<ItemData> gem = chosen_gem();
    if (gem_level() != 0 && !gem) {
        GameGUIBase::ShowMessage("message.text.gem_not_found", false);
        return false;
    }
    if (!check_ingredients(item->Level()) || !bags().TryBuy(recipe_price)) return false;
    Metrics::SendCurrencyWastedEvent(recipe_price, Metrics::CurrencyWasteTarget::ForgeItemQualityUp);

    // Before anything is taken out of the bags: the item's slot is still the one that was checked.
    epic_improve_item ? replace_by_next_form() : add_effect();
    CraftManager::UseIngredients(bags(), item->Level(), *recipe);
    if (gem) {
        bags().TakeItem(gem->Info().Id(), gem_level());
        used_items.push_back({gem, 1});
    }
    present_work(epic_improve_item ? epic_improve_item : item, recipe_price);
    return true;
}

void GUIItemQualityUpWindow::show_next_quality() {
    show_quality(qualityBeforeText, item->ItemQuality());
    show_quality(qualityAfterText, static_cast<ItemQuality>(static_cast<int>(item->ItemQuality()) + 1));
    GUIParts::SetTextKey(randomEffectText, "item_quality_up.text.random_effect");
}

void GUIItemQualityUpWindow::show_next_form() {
    if (itemBeforeSlot) itemBeforeSlot->SetItem(item, 1);
    if (itemAfterSlot) itemAfterSlot->SetItem(epic_improve_item, 1);
    GUIParts::SetText(formBeforeText, LevelText(item->Level()) + "\n" + main_value_of(*item));
    if (!epic_improve_item) return GUIParts::SetText(formAfterText, "");

    const std::uint64_t level = epic_improve_item->Level();
    const Color good = GameGUIBase::GoodColor();
    const Color level_color = lack_color(PlayerProfile::GamePlayer().PlayerStats().Level(), level, good);
    GUIParts::SetText(formAfterText,
                      Colored(level_color, LevelText(level)) + "\n" + main_value_of(*epic_improve_item),
                      good);
}

void GUIItemQualityUpWindow::offer_gems() {
    std::vector<std::shared_ptr<ItemData>> found;
    if (recipe) recipe->GetGems(bags(), found);
    gems.clear();
    for (const auto& gem : found) {
        std::erase_if(gems, [&gem](const auto& other) { return &other->Info() == &gem->Info(); });
        gems.push_back(gem);
    }
    current_gem = 0;

    const bool needs_gem = gem_level() != 0;
    if (gemChoice) gemChoice->SetAlpha(needs_gem ? 1 : kUnneededGemAlpha);
    if (gemSlotBackgroundImage)
        gemSlotBackgroundImage->SetColor(needs_gem ? GameGUIBase::BadColor() : kUnneededGemColor);
    GUIParts::SetDisabled(gems.size() < 2, leftArrow, rightArrow);
    GUIParts::SetActive(gemSlotBackgroundImage, gems.empty());
    if (!gemSlot) return;
    if (gems.empty())
        gemSlot->ShowStarsOnly(ItemInfo::GetStarsCount(gem_level()), GameGUIBase::GetStarsColor(gem_level()));
    else
        gemSlot->SetItem(gems.front(), 1);
}

void GUIItemQualityUpWindow::step_gem(int step) {
    if (gems.empty()) return;
    current_gem = (current_gem + (step < 0 ? gems.size() - 1 : 1)) % gems.size();
    if (gemSlot) gemSlot->SetItem(gems[current_gem], 1);
}

std::shared_ptr<ItemData> GUIItemQualityUpWindow::chosen_gem() const {
    return gems.empty() ? nullptr : bags().GetItem(gems[current_gem]->Info().Id(), gem_level());
}

void GUIItemQualityUpWindow::add_effect() {
    const auto effect = item->ImproveQuality();
    if (effect && last_slot.Type == SlotType::Cloth)
        PlayerProfile::GamePlayer().PlayerEffectsManager().AddEffect(effect);
}

void GUIItemQualityUpWindow::replace_by_next_form() {
    if (last_slot.Type == SlotType::Cloth)
        change_worn_item([this] { return epic_improve_item; });
    else
        bags().TakeAndReplaceItem(last_slot, epic_improve_item);
    bags().MoveGemsToBag(*item);
}
