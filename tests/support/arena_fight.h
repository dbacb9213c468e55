#pragma once

#include "levels/level.h"
#include "support/running_game.h"
#include "support/scripted_player.h"

/// The scripted player fights in the ring, from the countdown until one side lies in the sand. True when he
/// has won.
inline bool FightInTheRing(RunningGame& game, ScriptedPlayer::Style style = {}) {
    struct Over {};
    try {
        // Only the window after the fight holds him up.
        ScriptedPlayer player(game, [] { throw Over(); });
        player.style = style;
        for (player.Wait(3);; player.Wait(0.1f))
            if (const auto enemies = ScriptedPlayer::LivingEnemies(); !enemies.empty())
                player.Kill(*enemies.front());
    } catch (const Over&) {
        return Level::Instance()->State() == Level::LevelState::Win;
    }
}
