#pragma once

/// What the player is told when he comes home, one thing after the other. Placeholder: nothing.
namespace TownPopUpsManager {

inline void Init() {}
inline void Update() {}

}  // namespace TownPopUpsManager
