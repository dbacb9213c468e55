#pragma once

#include <cstdint>

/// Which scene has been loaded.
enum class SceneLoadType : std::int32_t { Town, Arena, NewDungeon, SavedDungeon, IntroMovie, MainMenu };
