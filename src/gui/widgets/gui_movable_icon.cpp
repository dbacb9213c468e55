/*
 * Carries a dragged stack between slots: the start is remembered, the picture follows the cursor,
 * and the items move only when the drag ends on a valid slot. `start_inventory` doubles as the
 * sign that a drag is under way.
 */
#include "gui/widgets/gui_movable_icon.h"

#include <string>

#include "gui/input/game_controls.h"

GUIMovableIcon::GUIMovableIcon(engine::SceneObject& icon_object, engine::SceneObject& parent)
    : object(icon_object), text(icon_object.FindBelow<engine::Text>(engine::Inactive::Included)) {
    if (const auto* const child = icon_object.FindChild("Icon"))
        icon = child->FindBelow<engine::Image>(engine::Inactive::Included);
    icon_object.SetParent(&parent, engine::Keep::LocalPose);
    // Starts out hidden: a scale of zero hides the picture, and `StartMove` sets it back to one.
    BreakMove();
}

void GUIMovableIcon::StartMove(Inventory& inventory, SlotIdentifier slot, std::int32_t item_count,
                               engine::Asset<engine::Sprite> sprite) {
    // A second start during a drag is ignored, so the first source stays.
    if (IsMoving()) return;
    start_inventory = &inventory;
    start_slot = slot;
    count = item_count;
    if (object) object->SetLocalScale(Vec3(1));
    if (icon) icon->SetSprite(std::move(sprite));
    if (text) text->SetContent(count >= 2 ? std::to_string(count) : "");
}

void GUIMovableIcon::EndMove(Inventory& inventory, SlotIdentifier slot) {
    // Read before `BreakMove`, which clears it; `start_slot` and `count` are left untouched there
    // and still hold below.
    Inventory* const from = start_inventory;
    BreakMove();
    if (from && start_slot.Index != -1 && slot.Index >= 0)
        from->MoveItems(start_slot, inventory, slot, count);
}

void GUIMovableIcon::BreakMove() {
    start_inventory = nullptr;
    if (object) object->SetLocalScale(Vec3(0));
}

void GUIMovableIcon::Update() {
    if (IsMoving() && object) object->SetPosition(GameControls::CusorPosition());
}
