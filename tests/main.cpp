#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/interface/interface.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "game/start/reset_game.h"

namespace {

/// Each test of the game begins as a fresh process would, also when all of them run in one.
struct FreshGame : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { ResetGame(); }
    void OnTestEnd(const testing::TestInfo&) override {
        engine::log::SetSink({});
        engine::Scene::Reset();
        engine::Scenes::Reset();
        engine::Assets::Reset();
        engine::Clock::Reset();
        engine::Input::Reset();
        engine::Interface::Reset();
    }
};

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshGame);
    return RUN_ALL_TESTS();
}
