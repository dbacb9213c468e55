#pragma once

/// How often the player may fight in the arena, and how he did. Placeholder: it is closed.
namespace ArenaManager {

/// New attempts every day.
inline void Update() {}
/// For a new game.
inline void SetInitValues() {}

}  // namespace ArenaManager
