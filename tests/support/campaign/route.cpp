#include "support/campaign/route.h"

#include <algorithm>

#include "levels/map/levels_manager.h"
#include "rules/balance/difficulty_manager.h"
#include "save/game_lock.h"
#include "support/campaign/hand.h"
#include "support/hero.h"

namespace {

constexpr std::uint16_t kMissions[] = {8, 9};

struct Way {
    std::uint16_t level_id;
    std::string button;
};

std::vector<Way> open_ways() {
    std::vector<Way> ways;
    for (int i = 0; i < LevelsManager::NumMapLevels(); ++i)
        if (const MapLevel& point = LevelsManager::GetMapLevelAt(i);
            point.CurrentState() != MapLevel::State::Hidden)
            ways.push_back({point.LevelId(), "Level" + std::to_string(point.Id()) + "/Point"});
    if (GameLock::GetBuildingMainTabLocked(BuildingType::Watchtower)) return ways;
    for (int number = 1; const std::uint16_t level_id : kMissions)
        ways.push_back({level_id, "Mission" + std::to_string(number++)});
    return ways;
}

}  // namespace

void SetOut(Hand& hand, const std::set<std::uint16_t>& won, bool plays_safe) {
    hand.Open(BuildingType::Gate);  // only there he learns what the points offer now
    hand.game.Run(2);
    const Way way = std::ranges::max(open_ways(), {}, [&](const Way& one) {
        const LevelData& place = *LevelsManager::GetLevel(one.level_id);
        const std::uint64_t level = place.RecommendedLevel();
        const LevelDifficulty difficulty =
            DifficultyManager::GetDifficultyParameters(Hero::Stats().Level(), level).Difficulty;
        const bool is_new = !won.contains(one.level_id),
                   has_boss = !place.Info().CharacterLootLists().empty(),
                   is_safe = !is_new && !has_boss && difficulty <= LevelDifficulty::Easy;
        return std::tuple(difficulty < LevelDifficulty::VeryHard, plays_safe ? is_safe : is_new, level);
    });
    const bool is_mission = way.button.starts_with("Mission");
    if (is_mission) hand.Open(BuildingType::Watchtower, "Missions");
    hand.Press(way.button);
    if (!is_mission) hand.Press("LevelWindow/GoButton");
}
