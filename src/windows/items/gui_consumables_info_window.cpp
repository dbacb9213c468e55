#include "windows/items/gui_consumables_info_window.h"

#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "gui/widgets/slots/item_icon.h"
#include "levels/level.h"
#include "rules/game_state.h"
#include "town/stores/store.h"

void GUIConsumablesInfoWindow::Init() {
    GUIWindow::Init();
    if (title) default_title_color = title->GetColor();
    on_click(button, [this] { on_button_click(); });
}

void GUIConsumablesInfoWindow::ShowInfoWindow(const std::shared_ptr<ItemData>& item, ItemState state) {
    store_item_data = nullptr;
    open(*item, state);
}

void GUIConsumablesInfoWindow::ShowBuyWindow(StoresManager::StoreItemData& offer) {
    store_item_data = offer.shared_from_this();
    open(*offer.Item(), ItemState::Store);
    price.SetPrice(offer.Item()->BuyPrice());
}

void GUIConsumablesInfoWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, button);
}

void GUIConsumablesInfoWindow::Describe(engine::Fields& fields) {
    GUIItemPanel::Describe(fields);
    fields("backgroundObject", backgroundObject);
    fields("currencyObject", currencyObject);
    fields("icon", icon);
    fields("info", info);
    fields("additionalInfo", additionalInfo);
    fields("price", price);
    fields("button", button);
    fields("buyKey", buyKey);
    fields("takeKey", takeKey);
    fields("drinkKey", drinkKey);
    fields("closeKey", closeKey);
    fields("readKey", readKey);
    fields("additionalInfoKey", additionalInfoKey);
}

void GUIConsumablesInfoWindow::open(const ItemData& item, ItemState state) {
    Show();
    last_state = state;
    GUIParts::SetActive(backgroundObject, false);
    GUIParts::SetActive(currencyObject, store_item_data != nullptr);

    const bool is_better = item.ItemQuality() > ItemQuality::Common;
    GUIParts::SetText(title, item.Info().Title(),
                      is_better ? GameGUIBase::GetItemQualityColor(item.ItemQuality()) : default_title_color);
    ItemIconManager::SetItem(icon, &item.Info());
    std::string purpose = item.Info().GUIInfo();
    while (purpose.ends_with('\n')) purpose.pop_back();
    GUIParts::SetText(info, purpose);
    GUIParts::SetActive(info, !purpose.empty());
    GUIParts::SetTextKey(additionalInfo, additionalInfoKey);
    GUIParts::SetActive(additionalInfo, item.ItemType() == ItemType::Book && state == ItemState::Inventory &&
                                            !Level::IsTown());

    const std::string_view key = button_key(item.ItemType(), state);
    if (button) button->SetTextKey(key);
    GUIParts::SetShown(button, !key.empty());
    play_change_animation();
}

std::string_view GUIConsumablesInfoWindow::button_key(ItemType type, ItemState state) const {
    if (store_item_data) return buyKey;
    if (state == ItemState::Loot) return closeKey;
    if (state == ItemState::Chest) return takeKey;
    if (type == ItemType::Potion && GameState::IsDungeon()) return drinkKey;
    if (type == ItemType::Book && Level::IsTown()) return readKey;
    return {};
}

void GUIConsumablesInfoWindow::on_button_click() {
    if (last_state == ItemState::Chest) return Hide(WindowAction::FromLevelToInventory);
    if (last_state == ItemState::Loot) return Hide();
    if (store_item_data) store_item_data->Buy();
    Hide(WindowAction::YesClicked);
}
