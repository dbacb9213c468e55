/*
 * Feeds touches, keys and focus changes in as the platform would and checks what each frame then
 * shows. Changes wait until BeginFrame, which lets a finger or key take one step at a time, so
 * that quick taps between two frames aren't lost. The input is global, and what one frame leaves
 * held is still there in the next.
 */
#include "engine/input/input.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Runs that many frames and lists the phases in the order seen. A frame without touches adds
// nothing.
std::vector<TouchPhase> PhasesOver(int frames) {
    std::vector<TouchPhase> phases;
    for (int i = 0; i < frames; ++i) {
        Input::BeginFrame();
        for (const Touch& touch : Input::Touches()) phases.push_back(touch.phase);
    }
    return phases;
}

TEST(Input, ATapBetweenTwoFramesShowsItsBeginningAndItsEnd) {
    using enum TouchPhase;
    Input::Feed::TouchChanged(0, {10, 10}, Began);
    Input::Feed::TouchChanged(0, {12, 10}, Moved);
    Input::Feed::TouchChanged(0, {12, 10}, Ended);
    Input::Feed::TouchChanged(0, {50, 10}, Began);
    // The move gets no frame of its own, and the second tap of the same finger waits until the
    // first has ended.
    EXPECT_EQ(PhasesOver(4), (std::vector{Began, Ended, Began, Stationary}));
    EXPECT_EQ(Input::Touches()[0].position, Vec2(50, 10));
}

TEST(Input, AFingerThatBeginsTwiceHasEndedInBetween) {
    using enum TouchPhase;
    Input::Feed::TouchChanged(0, {10, 10}, Began);
    Input::Feed::TouchChanged(0, {90, 10}, Began);
    Input::Feed::TouchChanged(0, {90, 10}, Ended);
    // A cancellation is put in for the missing end, so each beginning has its end. The fifth frame
    // is empty.
    EXPECT_EQ(PhasesOver(5), (std::vector{Began, Cancelled, Began, Ended}));
}

TEST(Input, NeverLagsFarBehindFastTaps) {
    for (int i = 0; i < 100; ++i)
        for (const bool down : {true, false}) {
            Input::Feed::TouchChanged(0, {10, 10}, down ? TouchPhase::Began : TouchPhase::Ended);
            Input::Feed::KeyChanged(Key::J, down);
        }
    // One step per frame would need 200 frames for these taps, but ten must be enough to catch up.
    for (int i = 0; i < 10; ++i) Input::BeginFrame();
    EXPECT_TRUE(Input::Touches().empty());
    EXPECT_FALSE(Input::IsHeld(Key::J) || Input::WentDown(Key::J));
}

TEST(Input, AKeyTappedBetweenTwoFramesIsHeldForOne) {
    Input::Feed::KeyChanged(Key::J, true);
    Input::Feed::KeyChanged(Key::J, false);
    Input::BeginFrame();
    EXPECT_TRUE(Input::IsHeld(Key::J) && Input::WentDown(Key::J));
    Input::BeginFrame();
    EXPECT_FALSE(Input::IsHeld(Key::J) || Input::WentDown(Key::J));
}

TEST(Input, LosingTheFocusLetsGoOfKeysAndCancelsTouches) {
    bool focused = true;
    Input::FocusChanged().Connect([&](bool now) { focused = now; });
    Input::Feed::KeyChanged(Key::W, true);
    Input::Feed::TouchChanged(3, {1, 1}, TouchPhase::Began);
    Input::BeginFrame();
    Input::Feed::Focus(false);
    Input::BeginFrame();
    EXPECT_FALSE(focused);
    EXPECT_FALSE(Input::IsHeld(Key::W));
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Cancelled);
    // Lets the cancelled touch go before the finger is used again.
    Input::BeginFrame();

    Input::Feed::TouchChanged(3, {1, 1}, TouchPhase::Began);
    Input::Feed::Focus(false);
    EXPECT_EQ(PhasesOver(5), (std::vector{TouchPhase::Began, TouchPhase::Cancelled}));
}

}  // namespace
}  // namespace engine
