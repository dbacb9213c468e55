/*
 * Spreads a range of levels around the enemy's own, bounded below by the caller's lowest, and by
 * chance narrows it to the player's level alone.
 */
#include "ai/item_levels.h"

#include "characters/game_player.h"
#include "core/math/amounts.h"
#include "core/math/game_random.h"
#include "core/math/game_utils.h"
#include "core/math/utils_math.h"
#include "rules/balance/game_variables.h"

RangeUlong DrawItemLevels(std::uint64_t enemy_level, std::uint64_t lowest) {
    const RangeUlong levels = UtilsMath::GetRangeUlongWithSpread(
        enemy_level, GameVariables::AI.ItemsLevelGenerationSpread, lowest, Amounts::kMost);
    const std::uint64_t player_level = PlayerProfile::GamePlayer().PlayerStats().Level();
    // The chance is rolled only if the player's level is already in the range, so the draw never
    // leaves it.
    const bool for_player = levels.Inside(player_level) &&
                            GameRandom::CheckChance(GameUtils::player_level_item_chance, GameRandom::Main);
    return for_player ? RangeUlong{player_level, player_level} : levels;
}
