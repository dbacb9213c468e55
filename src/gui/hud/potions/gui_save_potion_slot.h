#pragma once

#include <cstdint>
#include <optional>

#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/gui_triple_state_button.h"

class ItemInfo;

/// A quick slot in the inventory. Its arrows step through the potions that it can hold.
class GUISavePotionSlot : public engine::Component {
public:
    /// From here until `Shutdown` it shows this slot.
    void Init(std::int32_t slot);
    void Shutdown() { connections.DisconnectAll(); }
    /// Its icon then lets the pointer through.
    void SetDisabled(bool disabled);

    void Describe(engine::Fields& fields) override;

private:
    void refresh();
    void show_background(bool is_empty, const ItemInfo* missed);

    engine::Ref<engine::Image> backgroundImage, icon;
    engine::Ref<engine::Text> countText;
    float defaultBackgroundAlpha = 0.2f, missedItemBackgroundAlpha = 0.5f;
    engine::Ref<GUITripleStateButton> rightArrow, leftArrow;

    std::int32_t slot_index = 0;
    std::optional<engine::Asset<engine::Sprite>> default_background_sprite;
};
