/*
 * Keeps what the crafting cells must remember between calls: one holds its item, place and mode
 * from the filling until the click, the other only the colour its count had at first.
 */
#pragma once

#include <memory>
#include <optional>

#include "gui/widgets/slots/gui_slot_button.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"
#include "items/inventory/inventory_bag.h"
#include "rules/window_types.h"

class ItemInfo;

/// An item that the smith can work on.
class GUICraftSlot : public GUISlotButton {
public:
    // The count serves the dressed mark alone, which needs exactly 1 in a clothes slot.
    void SetItem(const std::shared_ptr<ItemData>& item, std::int32_t count, SlotIdentifier slot,
                 CraftMode craft_mode);
    void Describe(engine::Fields& fields) override;

private:
    void on_click() override;

    engine::Ref<GUIStarsItemSlot> itemSlot;
    engine::Ref<engine::Image> dressedImage;
    // Shared, so the item is still alive at the click even if its bag has let it go.
    std::shared_ptr<ItemData> item_data;
    SlotIdentifier inventory_identifier;
    CraftMode mode = CraftMode::Upgrade;
};

/// Something that the smith needs, or that melting gives.
class GUICraftIngredientSlot : public engine::Component {
public:
    void SetItem(const ItemInfo& item, std::int32_t owned, std::int32_t needed, std::int32_t stars,
                 Color stars_color);
    // Shows no stars, and the count is not weighed against a need.
    void SetItem(const engine::Asset<engine::Sprite>& sprite, Color color, std::int32_t count);
    void Describe(engine::Fields& fields) override;

private:
    /// As the layout has it.
    Color default_count_color();

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> countText;
    GUIStarRow star_row;
    std::optional<Color> layout_color;
};
