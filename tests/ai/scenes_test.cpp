#include <gtest/gtest.h>

#include <set>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "engine/scene/scene.h"
#include "game/demos/enemies_demo.h"
#include "support/running_game.h"
#include "support/scripted_player.h"
#include "support/window_answers.h"

namespace {

/// The two scenes with enemies, played by the keys alone. The log must hold no error.
struct EnemyScenes : testing::Test {
    EnemiesDemo& Enter(const char* scene) {
        GameRandom::SetSeed(1, GameRandom::Main);
        AIManager::EventCharacterCreated().Connect(listening, [this](AIBase* ai) {
            ai->CurrentCharacter()->GetEvent(CharacterCallback::Die).Connect(listening, [this, ai] {
                slain.insert(ai->InfoId());
            });
        });
        engine::Scenes::Load(scene);
        game.RunUntil(
            [] { return Level::Instance() && Level::Instance()->State() != Level::LevelState::Loading; }, 5);
        return dynamic_cast<EnemiesDemo&>(*Level::Instance());
    }

    /// A boss may keep him behind his shield until he has no breath left. Then he lowers it and tries again.
    void FightOnTo(Vec3 place) {
        for (int tries_left = 5;; --tries_left) {
            try {
                ScriptedPlayer player(game, [this] { WindowAnswers::Answer(game); });
                player.WalkTo(place, 1);
                for (CharacterBase* enemy : ScriptedPlayer::LivingEnemies())
                    if (glm::distance(enemy->Position(), place) < 2) player.Kill(*enemy);
                return player.Wait(1);
            } catch (const ScriptedPlayer::Stuck&) {
                if (tries_left == 0) throw;
                game.Run(5);
            }
        }
    }

    void TearDown() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>()); }

    RunningGame game;
    std::set<int> slain;
    GameEvent::EventConnections listening;
};

TEST_F(EnemyScenes, TheLongHallIsWonAgainstEveryKind) {
    const EnemiesDemo& hall = Enter("enemies");
    for (float z = 3; z <= 207; z += 3) FightOnTo({0, 0, z});
    // The last one leaps over his head, and is no target meanwhile.
    const auto is_someone_there = [] { return !ScriptedPlayer::LivingEnemies().empty(); };
    for (int leaps = 0; leaps < 9 && !hall.IsWon() && game.RunUntil(is_someone_there, 5); ++leaps)
        FightOnTo(ScriptedPlayer::LivingEnemies().front()->Position());

    EXPECT_TRUE(hall.IsWon());
    EXPECT_EQ(slain, (std::set{100, 101, 110, 200, 201, 202, 210, 220, 230, 300, 310, 330, 400, 410, 500, 510,
                               520, 530, 800}));
}

TEST_F(EnemyScenes, TheLongHallIsLostByWhoDoesNotFight) {
    const EnemiesDemo& hall = Enter("enemies");
    Player::Current()->Teleport({0, 0, 13}, engine::kForward);
    ASSERT_TRUE(game.RunUntil([&] { return hall.NumDeaths() == 1; }, 180));
    EXPECT_TRUE(game.RunUntil([] { return !Player::Current()->IsDead(); }, 5));
}

TEST_F(EnemyScenes, TheRatBossKillsWhoStandsStillAndFallsToWhoFights) {
    const EnemiesDemo& hall = Enter("rats");
    engine::Input::Feed::KeyChanged(engine::Key::D, true);
    game.Run(4);
    engine::Input::Feed::KeyChanged(engine::Key::D, false);
    ASSERT_TRUE(game.RunUntil([&] { return hall.NumDeaths() == 1; }, 90));
    ASSERT_TRUE(game.RunUntil([] { return !Player::Current()->IsDead(); }, 5));
    EXPECT_LT(Player::Current()->Position().x, -10.9f) << "he rises outside";

    for (int tries = 0; tries < 30 && !hall.IsWon(); ++tries) FightOnTo({-8, 0, 0});
    EXPECT_TRUE(hall.IsWon());
}

TEST_F(EnemyScenes, ThoseStillOnTheirWayDoNotFollowIntoTheNextScene) {
    int num_failed = 0;
    // They are asked for in each frame around the change.
    for (int frames_before = 0; frames_before < 4; ++frames_before) {
        game.Relaunch();  // so that nothing of them is loaded yet
        const engine::Ref<Level> old_level = Enter("rats");
        engine::Scenes::Load("town");
        int num_asked = 0, num_answers = 0;
        for (int frame = 0; old_level; ++frame, game.Step()) {
            if (frame < frames_before) continue;
            for (const std::uint16_t kind : {100, 200, 220, 300, 330, 400, 500, 520, 530, 800}) {
                ++num_asked;
                AIManager::CreateCharacterAsync(kind, AIManager::GenerateId(), 1, nullptr, nullptr,
                                                [&](LoadResult result, AIBase*) {
                                                    ++num_answers;
                                                    num_failed += result == LoadResult::Fail;
                                                });
            }
        }
        game.Run(1);

        EXPECT_EQ(num_answers, num_asked);
        EXPECT_FALSE(AIManager::HaveAliveEnemy());
        for (const CharacterBase* fighter : engine::Scene::FindAll<CharacterBase>())
            EXPECT_TRUE(dynamic_cast<const Player*>(fighter)) << fighter->Object().Name();
    }
    EXPECT_GE(num_failed, 10);
}

}  // namespace
