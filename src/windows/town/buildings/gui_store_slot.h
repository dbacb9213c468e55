#pragma once

#include <memory>

#include "gui/widgets/slots/gui_price.h"
#include "gui/widgets/slots/gui_slot_button.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"
#include "items/inventory/inventory_bag.h"
#include "town/stores/store.h"

/// Something to buy or to sell, with its price. A click opens the panel that does the deal.
class GUIStoreSlot : public GUISlotButton {
public:
    /// To buy. It must have pieces left.
    void SetItem(const std::shared_ptr<StoresManager::StoreItemData>& offer);
    /// To sell.
    void SetItem(const std::shared_ptr<ItemData>& item, std::int32_t count, SlotIdentifier slot);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void show(const std::shared_ptr<ItemData>& item, std::int32_t count, const Price& amount);
    void on_click() override;

    engine::Ref<GUIStarsItemSlot> itemSlot;
    engine::Ref<engine::Text> countText;
    engine::Ref<engine::SceneObject> dressedImage;
    GUIPrice price;

    std::shared_ptr<StoresManager::StoreItemData> store_item_data;  // null while he sells
    std::shared_ptr<ItemData> item_data;
    SlotIdentifier inventory_identifier;
};
