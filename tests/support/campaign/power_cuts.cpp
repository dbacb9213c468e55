#include "support/campaign/power_cuts.h"

#include <algorithm>

#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "save/player_account.h"
#include "support/hero.h"
#include "support/screen.h"

namespace {

// Frames from one cut to the next, on average.
constexpr unsigned kFramesInTown = 900, kFramesBelow = 4000;

}  // namespace

void PowerCuts::NoteFrame() {
    if (!GameState::IsSaveLoaded() || PlayerProfile::IsNewGame()) return;  // the cellar is never saved
    remember();
    if (cuts_left == 0 || dice() % (GameState::IsDungeon() ? kFramesBelow : kFramesInTown) != 0) return;
    --cuts_left;
    throw Cut();
}

std::string PowerCuts::Damage() const {
    const Belongings::List now = Belongings::Listed();
    if (has_fallen) {  // he loses the run, and keeps its experience
        const bool has_his_gold = past.front().contains("gold " + std::to_string(Hero::Bags().Gold()));
        return has_his_gold ? "" : Belongings::Difference(past.front(), now);
    }
    const bool has_had_it = std::ranges::find(past.begin() + (shrines > 0), past.end(), now) != past.end();
    return has_had_it ? "" : Belongings::Difference(past.back(), now);
}

/// The first is always the last that he had in the town.
void PowerCuts::remember() {
    const Level* const level = Level::Instance();
    const bool is_below = level && !level->IsArenaLevel();
    if (level && level->State() == Level::LevelState::Loading) return;
    has_fallen = is_below && level->State() == Level::LevelState::Lose;
    const std::int32_t lit = is_below ? LevelsStatistics::ShrineActivations() : 0;
    const bool is_saved = std::exchange(shrines, lit) < lit;
    if (!is_below && !Screen::Find("InventoryWindow") && !Screen::Find("SkillsWindow")) past.clear();
    if (is_saved) past.resize(1);
    if (Belongings::List now = Belongings::Listed(); is_saved || past.empty() || past.back() != now)
        past.push_back(std::move(now));
}
