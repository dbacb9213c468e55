#include <gtest/gtest.h>

#include <filesystem>

#include "engine/animation/controller.h"
#include "engine/base/log.h"

namespace engine {
namespace {

TEST(AllAnimators, ReadWithoutAComplaint) {
    log::SetSink([](log::Level, std::string_view line) { ADD_FAILURE() << line; });
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator("data/Animators")) {
        if (file.path().extension() != ".xml") continue;
        ++count;
        EXPECT_TRUE(Assets::LoadNow<AnimatorController>("Animators/" + file.path().stem().string()));
    }
    EXPECT_GT(count, 9);
    Assets::Reset();
    log::SetSink({});
}

}  // namespace
}  // namespace engine
