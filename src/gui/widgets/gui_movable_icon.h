#pragma once

#include <cstdint>

#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "items/inventory/inventory.h"

/// The picture of items that the player drags from one slot to another. Its owner steps it.
class GUIMovableIcon {
public:
    /// The object has a child "Icon" with an image, and a text somewhere.
    GUIMovableIcon(engine::SceneObject& icon_object, engine::SceneObject& parent);

    void StartMove(Inventory& inventory, SlotIdentifier slot, std::int32_t item_count,
                   engine::Asset<engine::Sprite> sprite);
    /// A slot with a negative index is no place to put them.
    void EndMove(Inventory& inventory, SlotIdentifier slot);
    void BreakMove();
    bool IsMoving() const { return start_inventory; }

    void Update();

private:
    engine::Ref<engine::SceneObject> object;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> text;
    Inventory* start_inventory = nullptr;
    SlotIdentifier start_slot;
    std::int32_t count = 0;
};
