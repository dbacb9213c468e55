#pragma once

/// What the player learns by training for hours or days. Placeholder: there is nothing to learn.
namespace MasteryManager {

/// Ends a training whose time has come.
inline void Update() {}
/// For a new game.
inline void ClearMasteryData() {}

}  // namespace MasteryManager
