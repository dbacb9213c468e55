#pragma once

#include "characters/game_player.h"

/// What is looked up about the hero again and again.
namespace Hero {

inline HumanInventory& Bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

inline PlayerStats& Stats() {
    return PlayerProfile::GamePlayer().PlayerStats();
}

}  // namespace Hero
