#include "gui/widgets/slots/gui_stars_item_slot.h"

#include <string>
#include <utility>

#include "gui/widgets/gui_parts.h"
#include "gui/widgets/slots/item_icon.h"
#include "items/item_data.h"

void GUIStarRow::Describe(engine::Fields& fields) {
    fields("stars", stars);
    fields("star", star);
}

void GUIStarRow::Show(std::int32_t count, Color color) {
    if (!stars) return;
    while (star && std::cmp_less(stars->Children().size(), count)) engine::Instantiate(*star, stars);
    for (engine::SceneObject* object : stars->Children()) {
        object->SetActive(object->Order() < count);
        if (auto* image = object->Find<engine::Image>()) image->SetColor(color);
    }
}

void GUIStarsItemSlot::Describe(engine::Fields& fields) {
    fields("icon", icon);
    fields.Optional("quality", quality);
    fields.Optional("countText", countText);
    star_row.Describe(fields);
}

void GUIStarsItemSlot::SetItem(const std::shared_ptr<ItemData>& item, std::int32_t count) {
    ItemIconManager::SetItem(icon, item ? &item->Info() : nullptr);
    GUIParts::SetText(countText, item && count > 1 ? std::to_string(count) : "");
    star_row.Show(item ? item->GetStarsCount() : 0, item ? item->GetStarsColor() : Color{});
    ItemIconManager::ShowQuality(quality, item.get());
}

void GUIStarsItemSlot::ShowStarsOnly(std::int32_t count, Color color) {
    SetItem(nullptr, 0);
    star_row.Show(count, color);
}

void GUIStarsItemSlot::SetDisabled(bool disabled) {
    if (icon) icon->SetTakesHits(!disabled);
}
