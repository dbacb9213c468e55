#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "items/item_data.h"

class Inventory;
class Level;
class PlayerStats;

/// What a run has brought, in the form in which the loot window shows it.
namespace RunGains {

/// One stretch of the experience bar, at one level of the hero.
struct ExpLevel {
    std::uint64_t PlayerLevel = 0, StartExp = 0, EndExp = 0;
    bool operator==(const ExpLevel&) const = default;
};

/// Hands the level's experience over to the hero. There is at least one stretch, and each but the last ends
/// in a new level.
std::vector<ExpLevel> CreditExperience(Level& level, const PlayerStats& hero);

/// All that is new in his bags and in what he wears, the best first.
std::vector<CountedItemData> ListFinds(const Inventory& inventory);

inline constexpr std::size_t kSlotsAtScreen = 8, kSlotsAtLine = 4;
/// Whole lines, and never less than fill the window.
std::size_t SlotsFor(std::size_t finds);

}  // namespace RunGains
