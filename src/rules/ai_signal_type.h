#pragma once

#include <cstdint>

/// What enemies can notice without looking. Each signal may switch an enemy to one of its behaviours.
enum class AISignalType : std::int32_t {
    None,
    Attack,      // it was hit
    FightSound,  // somebody was hit nearby
    Step,
    Agro,  // the level sets it on the player
};
