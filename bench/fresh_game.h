#pragma once

#include "game/start/reset_game.h"
#include "support/started_game.h"

struct ManagersAnew {
    ManagersAnew() { ResetGame(); }
};

/// Measurements share a process, so each puts the game's managers back before it starts the game.
struct FreshGame : ManagersAnew, StartedGame {
    using StartedGame::StartedGame;
};
