#include <gtest/gtest.h>

#include <set>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "game/scenes/enemies_demo.h"
#include "support/running_game.h"
#include "support/scripted_player.h"
#include "support/window_answers.h"

namespace {

/// The two scenes with enemies, played by the keys alone.
struct EnemyScenes : testing::Test {
    EnemiesDemo& Enter(const char* scene) {
        GameRandom::SetSeed(getenv("SEED") ? atoi(getenv("SEED")) : 1, GameRandom::Main);
        AIManager::EventCharacterCreated().Connect(listening, [this](AIBase* ai) {
            ai->CurrentCharacter()->GetEvent(CharacterCallback::Die).Connect([this, kind = ai->InfoId()] {
                slain.insert(kind);
                printf("%5.0f %d hp %d\n", player.PlayTime(), kind, (int)Player::Current()->HP());
            });
        });
        if (getenv("V")) game.on_frame = [this](double) { static int n; auto* h=Player::Current(); if (!h || ++n%15) return; printf("T%.1f hero %.1f %.1f hp%d %s%s%s st%.1f", player.PlayTime(), h->Position().x,h->Position().z,(int)h->HP(),h->IsAttackInProgress()?"A":"",h->IsBlocking()?"B":"",h->IsStunned()?"S":"", PlayerProfile::GamePlayer().PlayerStats().StaminaPercent()); for (auto* e: ScriptedPlayer::LivingEnemies()) printf(" | %s %.1f %.1f %.1f hp%d %s", e->Object().Name().c_str(), e->Position().x,e->Position().y,e->Position().z,(int)e->HP(),e->IsAttackInProgress()?"A":""); puts(""); };
        engine::Scenes::Load(scene);
        game.RunUntil([] { return Level::Instance() && Level::Instance()->State() != Level::LevelState::Loading; }, 5);
        return dynamic_cast<EnemiesDemo&>(*Level::Instance());
    }
    void TearDown() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>()); }

    RunningGame game;
    ScriptedPlayer player{game, [this] { WindowAnswers::Answer(game); }};
    std::set<int> slain;
    GameEvent::EventConnections listening;
};

TEST_F(EnemyScenes, TheLongHallIsWonAgainstEveryKind) {
    const EnemiesDemo& hall = Enter("enemies");
    player.Wait(1);
    player.Kill(*ScriptedPlayer::LivingEnemies().front());
    for (float z = 6; z <= 204 && !hall.IsWon(); z += 3) {
        player.WalkTo({0, 0, z}, 1);
        player.Wait(1);
    }
    EXPECT_TRUE(hall.IsWon());
    EXPECT_EQ(slain, (std::set{100, 101, 110, 200, 201, 202, 210, 220, 230, 300, 310, 330, 400, 410, 500, 510, 520,
                               530, 800}));
    printf("deaths %d\n", hall.NumDeaths());
}

TEST_F(EnemyScenes, TheRatBossKillsWhoStandsStillAndFallsToWhoFights) {
    const EnemiesDemo& hall = Enter("rats");
    player.WalkTo({-11.5f, 0, 0}, 0.5f);
    engine::Input::Feed::KeyChanged(engine::Key::D, true);
    game.Run(1.5f);
    engine::Input::Feed::KeyChanged(engine::Key::D, false);
    ASSERT_TRUE(game.RunUntil([&] { return hall.NumDeaths() == 1; }, 90));
    ASSERT_TRUE(game.RunUntil([] { return !Player::Current()->IsDead(); }, 5));
    EXPECT_LT(Player::Current()->Position().x, -10.9f) << "he rises outside";

    while (!hall.IsWon() && player.PlayTime() < 900) {
        player.WalkTo({-8, 0, 0}, 1);
        player.Wait(2);
    }
    EXPECT_TRUE(hall.IsWon());
    printf("deaths %d\n", hall.NumDeaths());
}

}  // namespace
