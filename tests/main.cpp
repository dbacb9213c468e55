#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/drawing/window.h"
#include "engine/scene/frame.h"
#include "engine/templates/component_list.h"
#include "game/start/reset_game.h"
#include "platform/answers.h"
#include "platform/services.h"
#include "support/calendar.h"

namespace {

/// Each test of the game begins as a fresh process would, also when all of them run in one.
struct FreshGame : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Calendar::Hold();
        ResetGame();
    }
    void OnTestEnd(const testing::TestInfo&) override {
        engine::log::SetSink({});
        engine::Frame::Reset();
        platform::Answers::Reset();
        platform::Outside() = {};
        engine::Components::Reset();
        engine::Window::Open({.kind = engine::Window::Kind::None});  // the screen has its usual size again
    }
};

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshGame);
    return RUN_ALL_TESTS();
}
