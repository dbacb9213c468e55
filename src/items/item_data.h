#pragma once

#include <cstdint>
#include <memory>

#include "items/item_info.h"

/// One item in somebody's bag or on the ground. Whoever has it shares it.
class ItemData {
public:
    explicit ItemData(const ItemInfo& item_info) : info(&item_info) {}
    virtual ~ItemData() = default;

    const ItemInfo& Info() const { return *info; }

private:
    const ItemInfo* info;
};

/// So many of the same item.
struct CountedItemData {
    std::shared_ptr<ItemData> Item;
    std::int32_t Count = 0;
};
