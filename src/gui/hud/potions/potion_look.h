#pragma once

#include <cstdint>
#include <string>

#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/slots/item_icon.h"

/// How a quick slot's potions are shown, on the HUD and in the inventory alike.
namespace PotionLook {

inline void ShowIcon(engine::Image* icon, const ItemInfo* potion) {
    if (!icon) return;
    ItemIconManager::SetItem(icon, potion);
    icon->SetEnabled(potion);
}

/// There is room for two digits; more than that is plenty.
inline void ShowCount(engine::Text* text, std::int32_t count) {
    if (text) text->SetContent(count < 100 ? std::to_string(count) : "");
}

}  // namespace PotionLook
