#pragma once

#include <string>

#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/slots/gui_price.h"
#include "items/item_data.h"
#include "windows/items/gui_item_panel.h"
#include "windows/items/item_state.h"

/// The panel of a potion, a book or anything else that lies in stacks. Potions are drunk in a dungeon, books
/// are read in the town.
class GUIConsumablesInfoWindow : public GUIItemPanel {
public:
    void Init() override;

    void ShowInfoWindow(const std::shared_ptr<ItemData>& item, ItemState state);
    /// The offer has to last while it is shown.
    void ShowBuyWindow(StoresManager::StoreItemData& offer);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void open(const ItemData& item, ItemState state);
    /// Empty when nothing can be done with it here.
    std::string_view button_key(ItemType type, ItemState state) const;
    void on_button_click();

    engine::Ref<engine::SceneObject> backgroundObject, currencyObject;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> info, additionalInfo;
    GUIPrice price;
    engine::Ref<GUIInteractableButton> button;
    std::string buyKey, takeKey, drinkKey, closeKey, readKey, additionalInfoKey;

    Color default_title_color{1, 1, 1, 1};
    std::shared_ptr<StoresManager::StoreItemData> store_item_data;  // new goods may come while it is open
    ItemState last_state = ItemState::Unknown;
};
