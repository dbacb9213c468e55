#pragma once

#include "items/hand_item_info.h"
#include "items/item_data.h"

/// One weapon or shield. Placeholder: it has no level and no effects.
class HandItemData : public ItemData {
public:
    explicit HandItemData(const HandItemInfo& hand_item) : ItemData(hand_item) {}
};
