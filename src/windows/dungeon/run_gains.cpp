/*
 * Works out what the loot window lists after a run: experience cut into stretches by hero level,
 * new things sorted by CompareTo, and the number of slots to draw. CreditExperience moves the
 * experience out of the level, whereas the other two functions only read.
 */
#include "windows/dungeon/run_gains.h"

#include <algorithm>

#include "characters/stats/player_stats.h"
#include "items/equipment/dress_item_data.h"
#include "items/inventory/inventory.h"
#include "levels/level.h"
#include "rules/balance/experience_manager.h"

namespace RunGains {

std::vector<ExpLevel> CreditExperience(Level& level, const PlayerStats& hero) {
    std::vector<ExpLevel> stretches;
    std::uint64_t hero_level = hero.Level(), start = hero.CurrentExperience();
    while (const std::uint64_t left = level.Experience()) {
        level.AddExpToPlayerLevelUp();
        if (level.Experience() == left) break;  // his level needs nothing, so it takes nothing
        if (hero.Level() == hero_level) continue;
        // hero_level still holds the level just left, so the stretch ends at that level's GetExp
        // value.
        stretches.push_back({hero_level, start, ExperienceManager::GetExp(hero_level)});
        hero_level = hero.Level();
        start = hero.CurrentExperience();
    }
    // Runs even if the level had no experience, so the result is never empty.
    stretches.push_back({hero_level, start, hero.CurrentExperience()});
    return stretches;
}

std::vector<CountedItemData> ListFinds(const Inventory& inventory) {
    using enum SlotType;
    std::vector<CountedItemData> finds;
    for (const SlotType bag : {Gems, Weapons, Potions, Items, Cloth}) {
        for (std::int32_t i = 0; i < inventory.GetNumSlots(bag); ++i) {
            const auto item = inventory.GetItem(SlotIdentifier{bag, i});
            if (!item) continue;
            // New gems are listed one by one, even when the piece that holds them is not new.
            if (const auto* dress = dynamic_cast<const DressItemData*>(item.get()))
                for (std::int32_t gem = 0; gem < dress->NumGems(); ++gem)
                    if (dress->GetGem(gem)->IsNew()) finds.push_back({dress->GetGem(gem), 1});
            if (const std::int32_t count = inventory.GetNumNewItems({bag, i}); count > 0)
                finds.push_back({item, count});
        }
    }
    // Stable, so equal finds keep the bag order from above.
    std::ranges::stable_sort(finds, [](const auto& a, const auto& b) { return a.CompareTo(b) < 0; });
    return finds;
}

std::size_t SlotsFor(std::size_t finds) {
    // Rounds up to whole lines: 9 finds give 12 / 4 * 4 = 12, while 3 give 4, which the minimum
    // raises to 8.
    return std::max(kSlotsAtScreen, (finds + kSlotsAtLine - 1) / kSlotsAtLine * kSlotsAtLine);
}

}  // namespace RunGains
