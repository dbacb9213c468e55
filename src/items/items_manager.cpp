#include "items/items_manager.h"

namespace ItemsManager {

const ItemInfo* GetInfo(std::uint16_t) {
    return nullptr;
}

}  // namespace ItemsManager
