#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "characters/player.h"
#include "core/math/game_random.h"
#include "save/global_statistics.h"
#include "support/newcomer.h"
#include "windows/lessons/lessons.h"

/// With what the cellar and the town have given him. `PLAYERS=30` tries so many.
TEST(FirstDungeon, HardlyANewPlayerFallsBeforeTheGate) {
    const char* const wanted = std::getenv("PLAYERS");
    const int players = wanted ? std::stoi(wanted) : 1;
    int fallen = 0;
    for (int seed = 1; seed <= players; ++seed) {
        Newcomer he(Newcomer::Manner::Obedient);
        GameRandom::SetSeed(seed, GameRandom::Main);
        he.PlayUntil(
            [&] { return he.TimesRead("help_drink_potion") > 0 || GlobalStatistics::DeathCount() > 0; });
        fallen += GlobalStatistics::DeathCount() > 0;
        EXPECT_EQ(he.game.TakeErrors(), std::vector<std::string>{});
    }
    RecordProperty("fallen", fallen);
    EXPECT_LE(fallen, players / 15);
}

TEST(FirstDungeon, WhoeverJustStandsBeforeItsFirstEnemyFalls) {
    Newcomer he(Newcomer::Manner::Obedient);
    he.PlayUntil([&he] { return he.TimesRead("help_if_too_difficult") > 0 && IsHeroPlaying(); });
    Player& hero = *Player::Current();
    hero.Teleport({11, 0, 0}, engine::kForward);
    EXPECT_TRUE(he.game.RunUntil([&hero] { return hero.IsDead(); }, 120));
}
