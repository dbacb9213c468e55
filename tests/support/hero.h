#pragma once

#include "characters/game_player.h"

/// What the scripted players look up about their hero.
namespace Hero {

inline HumanInventory& Bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

inline PlayerStats& Stats() {
    return PlayerProfile::GamePlayer().PlayerStats();
}

}  // namespace Hero
