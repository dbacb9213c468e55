#pragma once

#include <cstdint>

#include "town/masteries/mastery_data.h"

enum class MasteryType : std::int32_t {
    Survival,
    Armor,
    Shields,
    Swords,
    Axes,
    Maces,
    Hummers,
    Count,
    Unknown
};

/// What the player learns by training for hours or days. Placeholder: there is nothing to learn.
namespace MasteryManager {

/// Ends a training whose time has come.
inline void Update() {}
/// Null for one that the game doesn't have.
inline MasteryData* GetMasteryData(MasteryType) {
    return nullptr;
}
/// Its price is paid back.
inline void BreakTraining() {}
/// For a new game.
inline void ClearMasteryData() {}

}  // namespace MasteryManager
