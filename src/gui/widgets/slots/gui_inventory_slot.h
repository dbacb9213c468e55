#pragma once

#include <memory>

#include "core/animations/animation_base.h"
#include "gui/widgets/slots/gui_slot_button.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"
#include "items/inventory/inventory.h"

/// One place of a bag, of the hero's clothes or of a chest. A click shows what lies there; gold in a chest is
/// taken at once. Of all slots at most one is selected.
class GUIInventorySlot : public GUISlotButton {
public:
    /// The inventory must outlive the time in which the slot can be clicked.
    void Init(Inventory& inventory);
    /// The slot of the amulet shows the gem in it.
    void SetItem(const std::shared_ptr<ItemData>& item, std::int32_t number, SlotIdentifier identifier);

    void Select();
    static void RemoveSelection();
    void PlayChangeItemAnimation();
    /// A slot that the bag doesn't have shows no background.
    void SetActive(bool active);
    /// For the hole of a help bubble.
    engine::Rectangle* CutoutTransform() const { return background ? &background->Node() : nullptr; }

    void Describe(engine::Fields& fields) override;
    void Update() override;
    void Disabled() override;

private:
    void on_click() override;
    void take_stack();
    void highlight(bool on);

    engine::Ref<engine::Image> background;
    engine::Ref<GUIStarsItemSlot> slot;
    engine::Ref<engine::Text> text;  // the count
    // What belongs here, while it is empty.
    engine::Ref<engine::Text> backText;
    engine::Ref<engine::Image> backIcon;
    engine::Ref<engine::Image> selection;
    Color selectedSlotTextColor, normalSlotTextColor;
    std::unique_ptr<AnimationBase> changeItemAnimation;

    Inventory* owner = nullptr;
    SlotIdentifier slot_identifier;
    std::shared_ptr<ItemData> last_item;
};
