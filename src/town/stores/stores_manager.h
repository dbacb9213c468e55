#pragma once

#include <string_view>

#include "town/stores/store.h"

/// The town's four stores.
namespace StoresManager {

/// They have nothing to offer until their document is read.
void Reset();
/// The document "Stores", which names all four. Throws an AssetLoadException.
void Load(const XmlNode& root);
/// Fills the shelves again when it is time.
void Update();

/// In any case; `Unknown` for any other text.
StoreType GetStoreType(std::string_view text);
/// Null for `Count` and `Unknown`.
Store* GetStore(StoreType type);

void SaveData(BinaryUnit& unit);
/// Stores whose time has passed, or that the save lacks, get new goods. Those are saved.
bool LoadData(BinaryUnit& unit);
/// For a new game: fresh goods.
void ClearStoresData();

}  // namespace StoresManager
