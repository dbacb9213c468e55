#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "engine/templates/template.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"
#include "items/inventory/inventory.h"

/// A cell of the town's chest.
class GUITownChestSlot : public engine::Component {
public:
    /// Null empties it.
    void SetItem(std::shared_ptr<ItemData> item, const SlotIdentifier& slot);
    /// Opens its item's panel; an empty one closes the panel.
    void OnClick();
    void SetDisabled(bool disabled);

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> backgroundImage;  // unseen without an item
    engine::Ref<GUIStarsItemSlot> itemSlot;

    std::shared_ptr<ItemData> item_data;
    SlotIdentifier slot_identifier;
};

/// What the hero keeps in the town, packed together whatever gaps the chest has. The items' panels move them.
class GUITownChestWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void update_grid();
    void show_fill(std::size_t used, std::size_t capacity);

    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<engine::Text> title, capacityText;
    engine::Ref<engine::SceneObject> scrollRectObject, slotContainer;
    engine::Asset<engine::Template> slotPrefab;
    engine::Ref<engine::Text> emptyChestInfoText;
    engine::Ref<engine::Button> inventoryButton;
    engine::Ref<engine::Text> inventoryButtonText;
    engine::Ref<engine::PointerTrigger> windowBackgroundTrigger;  // may be absent
    std::string emptyChestInfoTextKey = "empty_chest_info";
    std::string inventoryButtonTextKey = "empty_chest_info_inventory_button";

    std::vector<engine::Ref<GUITownChestSlot>> slots;
    GameEvent::EventConnections connection;  // to the chest, while the window is open
};
