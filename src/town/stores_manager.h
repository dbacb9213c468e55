#pragma once

/// What the town's stores offer. Placeholder: they are closed.
namespace StoresManager {

/// Fills the shelves again when it is time.
inline void Update() {}
/// For a new game: fresh goods.
inline void ClearStoresData() {}

}  // namespace StoresManager
