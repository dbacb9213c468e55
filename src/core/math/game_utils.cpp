/*
 * Checks both ranges before drawing a chance, so `Main` advances for that check only if the
 * player's level is allowed; otherwise, or when the chance fails, the ranges' intersection
 * supplies the level.
 */
#include "core/math/game_utils.h"

#include "core/math/game_random.h"

std::uint64_t GameUtils::GetItemLevel(std::uint64_t player_level, const RangeUlong& possible_levels,
                                      const RangeUlong& item_levels) {
    if (possible_levels.Inside(player_level) && item_levels.Inside(player_level) &&
        GameRandom::CheckChance(player_level_item_chance, GameRandom::Main))
        return player_level;
    return possible_levels.RandIntersect(item_levels, true);
}
