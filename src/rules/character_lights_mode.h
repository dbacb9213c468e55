#pragma once

#include <cstdint>

/// Which of the lights that the hero carries shine in a level.
enum class CharacterLightsMode : std::int32_t { Dungeon, Day, Off };
