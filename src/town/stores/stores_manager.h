#pragma once

#include <cstdint>
#include <memory>

#include "town/stores/store_type.h"

class ItemData;

/// What the town's stores offer. Placeholder: they are closed.
namespace StoresManager {

/// One thing on a shelf.
struct StoreItemData {
    /// One piece.
    void Buy() {}

    std::shared_ptr<ItemData> Item;
    std::uint16_t Count = 0;
};

/// Fills the shelves again when it is time.
inline void Update() {}
/// For a new game: fresh goods.
inline void ClearStoresData() {}

}  // namespace StoresManager
