#include <gtest/gtest.h>

#include "core/components.h"
#include "core/player_folder.h"
#include "engine/base/log.h"
#include "engine/components.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/component_list.h"
#include "engine/templates/scenes.h"
#include "game/components.h"
#include "game/game_layer.h"
#include "game/save/player_profile.h"
#include "game/scenes/demo.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "gui/components.h"
#include "items/components.h"
#include "town/quests/daily_challenge_manager.h"
#include "windows/components.h"

using namespace engine;

namespace {

TEST(ShippedContent, TheGameStartsAndItsScenesLoadWithoutComplaints) {
    for (const auto add : {AddEngineComponents, AddCoreComponents, AddGameComponents, AddGuiComponents,
                           AddItemComponents, AddWindowComponents, AddDemoComponents})
        Components::Register(add);
    Layers::SetNames(EnumWords<GameLayer::Layer>());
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
        EXPECT_TRUE(PlayerProfile::IsLoaded());
    }
    EXPECT_EQ(DailyChallengeManager::GetReward().Items.size(), 2u);
    EXPECT_EQ(complaints, "");
    Scene::Reset();
}

}  // namespace
