#pragma once

#include <string>
#include <vector>

#include "engine/interface/control.h"
#include "gui/widgets/gui_effects.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"
#include "items/inventory/inventory.h"
#include "windows/items/gui_item_panel.h"
#include "windows/items/item_state.h"

class HumanInventory;

/// The panel of a gem. One of the hero's own can go into the amulet or out of it, and three equal ones are
/// combined here.
class GUIGemInfoWindow : public GUIItemPanel {
public:
    void Init() override;

    using GUIWindow::Show;
    /// A gem in the hero's bag or amulet.
    void Show(Inventory& inventory, const SlotIdentifier& slot, const std::shared_ptr<ItemData>& gem);
    /// One in a chest, to be taken.
    void ShowInfo(const std::shared_ptr<ItemData>& gem, ItemState state);
    void ShowLootInfo(const std::shared_ptr<ItemData>& gem);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void open(const ItemData& gem, ItemState state, std::string_view button_key);
    void show_info_layout(const std::shared_ptr<ItemData>& gem);
    void show_combine_layout(const std::shared_ptr<ItemData>& gem);
    void combine();

    engine::Ref<engine::SceneObject> combineLayout;
    engine::Ref<GUIStarsItemSlot> mainGemSlot;
    std::vector<engine::Ref<GUIStarsItemSlot>> combineGemSlots;
    engine::Ref<engine::Text> level, info;
    GUIEffects effects;
    engine::Ref<GUIInteractableButton> combineButton;

    engine::Ref<engine::SceneObject> infoLayout;
    engine::Ref<GUIStarsItemSlot> infoGemSlot;
    engine::Ref<engine::Text> infoLevel;
    GUIEffects infoEffects;

    engine::Ref<engine::Button> bottomButton;
    engine::Ref<engine::Text> buttonText;
    std::string insertKey, extractKey, closeKey, takeTextKey;

    HumanInventory* last_inventory = nullptr;
    SlotIdentifier last_slot;
    ItemState last_item_state = ItemState::Unknown;
};
