#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/drawing/window.h"
#include "engine/scene/frame.h"
#include "engine/templates/component_list.h"

namespace {

/// Each test of what stands below the game begins as a fresh process would, also when all of them run in one.
struct FreshEngine : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        engine::log::SetSink({});
        engine::Frame::Reset();
        engine::Components::Reset();
        engine::Window::Open({.kind = engine::Window::Kind::None});  // the screen has its usual size again
    }
};

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshEngine);
    return RUN_ALL_TESTS();
}
