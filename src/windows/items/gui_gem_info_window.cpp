#include "windows/items/gui_gem_info_window.h"

#include <utility>

#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "items/gem_info.h"
#include "items/inventory/gems_combiner.h"
#include "items/inventory/human_inventory.h"
#include "levels/level.h"
#include "save/one_write.h"
#include "save/save_blocks.h"

namespace {

void show_gem(const std::shared_ptr<ItemData>& gem, GUIStarsItemSlot* slot, engine::Text* level,
              GUIEffects& effects) {
    if (slot) slot->SetItem(gem, 1);
    GUIParts::SetText(level, GUIParts::Translated("level") + " " + std::to_string(gem->Level()));
    const auto* data = dynamic_cast<const GemData*>(gem.get());
    effects.SetEffects(data ? &data->Effects() : nullptr);
}

}  // namespace

void GUIGemInfoWindow::Init() {
    GUIWindow::Init();
    on_click(combineButton, [this] { combine(); });
    on_click(bottomButton, [this] {
        Hide(last_item_state == ItemState::Inventory ? WindowAction::YesClicked
                                                     : WindowAction::FromLevelToInventory);
    });
}

void GUIGemInfoWindow::Show(Inventory& inventory, const SlotIdentifier& slot,
                            const std::shared_ptr<ItemData>& gem) {
    open(*gem, ItemState::Inventory, slot.Type == SlotType::Cloth ? extractKey : insertKey);
    last_inventory = dynamic_cast<HumanInventory*>(&inventory);
    last_slot = slot;
    if (last_inventory && gem->Level() < GemData::GemsMaxLevel())
        show_combine_layout(gem);
    else
        show_info_layout(gem);
}

void GUIGemInfoWindow::ShowInfo(const std::shared_ptr<ItemData>& gem, ItemState state) {
    open(*gem, state, takeTextKey);
    show_info_layout(gem);
}

void GUIGemInfoWindow::ShowLootInfo(const std::shared_ptr<ItemData>& gem) {
    open(*gem, ItemState::Loot, closeKey);
    show_info_layout(gem);
}

void GUIGemInfoWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, combineButton, bottomButton);
}

void GUIGemInfoWindow::Describe(engine::Fields& fields) {
    GUIItemPanel::Describe(fields);
    fields("combineLayout", combineLayout);
    fields("mainGemSlot", mainGemSlot);
    fields("combineGemSlots", combineGemSlots);
    fields("level", level);
    fields("info", info);
    fields("effects", effects);
    fields("combineButton", combineButton);

    fields("infoLayout", infoLayout);
    fields("infoGemSlot", infoGemSlot);
    fields("infoLevel", infoLevel);
    fields("infoEffects", infoEffects);

    fields("bottomButton", bottomButton);
    fields("buttonText", buttonText);
    fields("insertKey", insertKey);
    fields("extractKey", extractKey);
    fields("closeKey", closeKey);
    fields("takeTextKey", takeTextKey);
}

void GUIGemInfoWindow::open(const ItemData& gem, ItemState state, std::string_view button_key) {
    Show();
    last_item_state = state;
    GUIParts::SetText(title, gem.Info().Title());
    GUIParts::SetTextKey(buttonText, button_key);
    play_change_animation();
}

void GUIGemInfoWindow::show_info_layout(const std::shared_ptr<ItemData>& gem) {
    GUIParts::SetActive(combineLayout, false);
    GUIParts::SetActive(infoLayout, true);
    show_gem(gem, infoGemSlot, infoLevel, infoEffects);
}

void GUIGemInfoWindow::show_combine_layout(const std::shared_ptr<ItemData>& gem) {
    GUIParts::SetActive(infoLayout, false);
    GUIParts::SetActive(combineLayout, true);
    show_gem(gem, mainGemSlot, level, effects);
    GUIParts::SetTextKey(info, "gems_info");

    const std::int32_t count = GemsCombiner::FindCombinationCount(*last_inventory, last_slot);
    for (std::size_t i = 0; i < combineGemSlots.size(); ++i)
        if (combineGemSlots[i]) combineGemSlots[i]->SetItem(std::cmp_less(i, count) ? gem : nullptr, 1);
    GUIParts::SetShown(combineButton, true);
    if (combineButton) combineButton->SetFakeDisabled(std::cmp_less(count, combineGemSlots.size()));
}

void GUIGemInfoWindow::combine() {
    const PlayerProfile::OneWrite whole_deed;  // a quest may hear of one of the gems, and save
    if (const std::shared_ptr<ItemData> better = GemsCombiner::TryCombine(*last_inventory, last_slot)) {
        if (Level::IsTown()) PlayerProfile::SaveBuy(true);
        GameGUIBase::ShowItemMessage(GUIParts::Translated("you_got"), better);
    } else {
        GameGUIBase::ShowMessage("cant_combine", false);
    }
    Hide();
}
