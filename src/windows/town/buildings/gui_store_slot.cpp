/*
 * Shows one thing with its count and price, and opens the matching deal panel on a click. Each
 * `SetItem` overload sets the mode: one keeps the store's offer, the other clears it and keeps the
 * bag slot. `on_click` tells buying from selling by that offer alone.
 */
#include "windows/town/buildings/gui_store_slot.h"

#include <string>

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"

void GUIStoreSlot::SetItem(const std::shared_ptr<StoresManager::StoreItemData>& offer) {
    store_item_data = offer;
    show(offer->Item(), offer->Count(), offer->Item()->BuyPrice());
    GUIParts::SetActive(dressedImage, false);
}

void GUIStoreSlot::SetItem(const std::shared_ptr<ItemData>& item, std::int32_t count, SlotIdentifier slot) {
    // A slot can be filled again in the other mode; an offer left over would make the click open a
    // buying panel.
    store_item_data = nullptr;
    inventory_identifier = slot;
    show(item, count, item->SellPrice());
    GUIParts::SetActive(dressedImage, count == 1 && slot.Type == SlotType::Cloth);
}

void GUIStoreSlot::SetDisabled(bool disabled) {
    GUISlotButton::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, itemSlot);
}

void GUIStoreSlot::Describe(engine::Fields& fields) {
    GUISlotButton::Describe(fields);
    fields("itemSlot", itemSlot);
    fields("countText", countText);
    fields("dressedImage", dressedImage);
    fields("price", price);
}

void GUIStoreSlot::show(const std::shared_ptr<ItemData>& item, std::int32_t count, const Price& amount) {
    item_data = item;
    // The picture gets a count of 1, as the real count has its own text, which is hidden for a
    // single piece.
    if (itemSlot) itemSlot->SetItem(item, 1);
    GUIParts::SetText(countText, std::to_string(count));
    GUIParts::SetActive(countText, count > 1);
    price.SetPrice(amount);
}

void GUIStoreSlot::on_click() {
    // Nothing has been set yet, so there is no item to open a panel for.
    if (!item_data) return GameGUIBase::ShowMessage("store_closed", false);
    if (!store_item_data) return GameGUIBase::ShowItemSellWindow(item_data, inventory_identifier);
    if (item_data->Info().IsConsumable()) return GameGUIBase::ShowConsumablesBuyWindow(*store_item_data);
    GameGUIBase::ShowItemBuyWindow(*store_item_data);
}
