#include <gtest/gtest.h>

#include "core/player_folder.h"
#include "engine/base/log.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "game/start/game_system_data.h"
#include "rules/game_state.h"
#include "town/quests/daily_challenge_manager.h"

using namespace engine;

namespace {

TEST(ShippedContent, TheGameStartsAndItsScenesLoadWithoutComplaints) {
    PlayerFolder player;
    std::string complaints;
    log::SetSink([&](log::Level level, std::string_view line) {
        if (level == log::Level::Error) complaints += std::string(line) + '\n';
    });
    for (const int scene : {0, 1, 2, 4, 5}) {
        SCOPED_TRACE(scene);
        const SceneLoad load = Scenes::Load(scene);
        for (int frame = 0; frame < 15; ++frame) {
            Assets::FinishAll();
            Frame::Step(0.1f);
        }
        EXPECT_EQ(load.Status(), LoadStatus::Done);
        EXPECT_EQ(GameSystemData::Failure(), "");
        EXPECT_TRUE(GameState::IsSaveLoaded());
    }
    EXPECT_EQ(DailyChallengeManager::GetReward().Items.size(), 2u);
    EXPECT_EQ(complaints, "");
    Scene::Reset();
}

}  // namespace
