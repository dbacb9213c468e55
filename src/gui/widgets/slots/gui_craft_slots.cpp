/*
 * Fills two kinds of cell for crafting. The first keeps an item with its place and mode, and hands
 * all three to the upgrade window on a click. The second shows an ingredient with its need and
 * stars, or a tinted picture with a single count.
 */
#include "gui/widgets/slots/gui_craft_slots.h"

#include <string>

#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "gui/widgets/slots/item_icon.h"

void GUICraftSlot::Describe(engine::Fields& fields) {
    GUISlotButton::Describe(fields);
    fields("itemSlot", itemSlot);
    fields("dressedImage", dressedImage);
}

void GUICraftSlot::SetItem(const std::shared_ptr<ItemData>& item, std::int32_t count, SlotIdentifier slot,
                           CraftMode craft_mode) {
    item_data = item;
    inventory_identifier = slot;
    mode = craft_mode;
    // The icon is given 1 whatever the stack holds.
    if (itemSlot) itemSlot->SetItem(item, 1);
    GUIParts::SetActive(dressedImage, count == 1 && slot.Type == SlotType::Cloth);
}

void GUICraftSlot::on_click() {
    if (item_data) GameGUIBase::ShowItemUpgradeWindow(item_data, inventory_identifier, mode);
}

void GUICraftIngredientSlot::Describe(engine::Fields& fields) {
    fields("icon", icon);
    fields("countText", countText);
    star_row.Describe(fields);
}

void GUICraftIngredientSlot::SetItem(const ItemInfo& item, std::int32_t owned, std::int32_t needed,
                                     std::int32_t stars, Color stars_color) {
    // Asked for before the text is recoloured, because the first call reads the colour from it.
    const Color enough = default_count_color();
    ItemIconManager::SetItem(icon, &item);
    // White takes away the tint that the other overload may have left.
    if (icon) icon->SetColor({1, 1, 1, 1});
    // The need comes first: 3 needed and 2 owned read 3/2 in the bad colour, while equal numbers
    // are enough.
    GUIParts::SetText(countText, std::to_string(needed) + "/" + std::to_string(owned),
                      owned < needed ? GameGUIBase::BadColor() : enough);
    star_row.Show(stars, stars_color);
}

void GUICraftIngredientSlot::SetItem(const engine::Asset<engine::Sprite>& sprite, Color color,
                                     std::int32_t count) {
    ItemIconManager::SetItem(icon, nullptr);
    GUIParts::SetSprite(icon, sprite);
    if (icon) icon->SetColor(color);
    GUIParts::SetText(countText, std::to_string(count), default_count_color());
    star_row.Show(0, color);
}

Color GUICraftIngredientSlot::default_count_color() {
    // Read once only. A later reading could find the bad colour and take it for the layout's.
    if (!layout_color) layout_color = countText ? countText->GetColor() : Color{};
    return *layout_color;
}
