#include "items/items_manager.h"

namespace ItemsManager {

const ItemInfo* GetInfo(std::uint16_t) {
    return nullptr;
}

const ItemInfo* GetRandomInfo(const ItemQuery&) {
    return nullptr;
}

const ItemInfo* GetFirstInfo(ItemType, ItemSubType, std::uint64_t) {
    return nullptr;
}

}  // namespace ItemsManager
