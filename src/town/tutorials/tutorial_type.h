#pragma once

#include <cstdint>

/// The numbers of both are those in the save game.
enum class TutorialType : std::int32_t {
    Intro,
    TownFirst,
    Level,
    TownSecond,
    TownThird,
    MagicChest,
    Potion,
    PotionsTab,
    Count,
    Unknown,
};
enum class TutorialState : std::int32_t { None, Running, Done };
