#pragma once

/// What happened in each level and in the run in progress. Placeholder: nothing is counted.
namespace LevelsStatistics {

inline void AddKill() {}
inline void AddShrineActivation() {}
inline void OnPlayerDie() {}
inline void OnRessurect() {}

}  // namespace LevelsStatistics
