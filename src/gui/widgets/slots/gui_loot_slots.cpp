#include "gui/widgets/slots/gui_loot_slots.h"

#include <string>

#include "core/sound/sound_manager.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_numbers.h"
#include "gui/widgets/gui_parts.h"
#include "gui/widgets/slots/item_icon.h"

void GUILootSlot::Describe(engine::Fields& fields) {
    GUISlotButton::Describe(fields);
    fields.Optional("backgroundImage", backgroundImage);
    fields("itemImage", itemImage);
    fields.Optional("quality", quality);
    fields("countText", countText);
    fields("showAnimation", showAnimation);
}

void GUILootSlot::SetItem(const CountedItemData& found) {
    item = found;
    ItemIconManager::SetItem(itemImage, item.Item ? &item.Item->Info() : nullptr);
    GUIParts::SetText(countText, item.Item && item.Count > 1 ? "x" + std::to_string(item.Count) : "");
    if (backgroundImage) backgroundImage->SetColor({1, 1, 1, item.Item ? 1.f : 0.f});
    ItemIconManager::ShowQuality(quality, item.Item.get());
}

void GUILootSlot::ClearSlot() {
    item = {};
    ItemIconManager::SetItem(itemImage, nullptr);
    GUIParts::SetText(countText, "");
}

void GUILootSlot::PlayItemSound() const {
    if (item.Item) SoundManager::PlaySound(SoundType::Collect, item.Item->Info().GetItemSoundMaterial());
}

void GUILootSlot::on_click() {
    if (item.Item)
        GameGUIBase::ShowLootItemInfo(item.Item);
    else
        GameGUIBase::HideItemInfoWindow();
}

void GUIItemsPackSlot::Describe(engine::Fields& fields) {
    GUISlotButton::Describe(fields);
    fields("itemImage", itemImage);
    fields.Optional("quality", quality);
    fields("count", count);
}

void GUIItemsPackSlot::SetItem(const CountedItemData& offered) {
    item = offered;
    ItemIconManager::SetItem(itemImage, item.Item ? &item.Item->Info() : nullptr);
    GUIParts::SetText(count, item.Count > 1 ? " x" + std::to_string(item.Count) : "");
    ItemIconManager::ShowQuality(quality, item.Item.get());
}

void GUIItemsPackSlot::on_click() {
    GameGUIBase::ShowLootItemInfo(item.Item);
}

void GUICatInBagSlot::Describe(engine::Fields& fields) {
    fields("titleText", titleText);
    fields("chanceText", chanceText);
}

void GUICatInBagSlot::Set(std::string_view title, float chance) {
    GUIParts::SetText(titleText, title);
    GUIParts::SetText(chanceText, GUINumbers::ChanceText(chance));
}
