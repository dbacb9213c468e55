/*
 * Takes a range around the hero's level and lowers its minimum to the highest level that weapons,
 * shields or clothes reach. If the range is 55 to 65 and gear ends at 50, the result is 50 to 65.
 */
#include "town/goods_levels.h"

#include <algorithm>

#include "characters/game_player.h"
#include "core/math/amounts.h"
#include "core/math/utils_math.h"
#include "items/items_manager.h"

namespace {

std::uint64_t last_level_of_gear() {
    std::uint64_t last = 1;
    for (const ItemType type : {ItemType::Weapon, ItemType::Shield, ItemType::Clothes})
        for (const ItemInfo* kind : ItemsManager::GetInfoList(type, ItemSubType::None))
            last = std::max(last, kind->Level().Max);
    return last;
}

}  // namespace

RangeUlong GoodsLevels(std::uint64_t spread) {
    const std::uint64_t level = PlayerProfile::GamePlayer().PlayerStats().Level();
    const RangeUlong near = UtilsMath::GetRangeUlongWithSpread(level, spread, 1, Amounts::kMost);
    return {std::min(near.Min, last_level_of_gear()), near.Max};
}
