/*
 * Moves animations forward by hand, frame by frame, and checks their values and the events they
 * raise. A Step advances the clock and then updates one animation or container; as the time scale
 * is 0, they have to run on unscaled time. Single values come first, then counters, a sequence of
 * two and a mask built from a template.
 */
#include <gtest/gtest.h>

#include <string>

#include "core/animations/animation_container.h"
#include "core/animations/components.h"
#include "core/animations/rect_mask_2d_circle_animation.h"
#include "core/animations/ulong_numbers_animation.h"
#include "core/animations/value_animations.h"
#include "engine/components.h"
#include "engine/content.h"
#include "engine/scene/clock.h"

using namespace engine;

namespace {

using Action = AnimationBase::AnimationAction;
using PlayMode = AnimationContainer::PlayMode;
using PlaySequence = AnimationContainer::PlaySequence;

/// The game is paused all the while.
struct Animations : testing::Test {
    Animations() { Clock::SetTimeScale(0); }
    // The clock is shared, so the pause must not outlast the test.
    ~Animations() override { Clock::Reset(); }

    static void Step(auto& animation, float seconds, int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            Clock::Advance(seconds);
            animation.Update();
        }
    }
};

TEST_F(Animations, TellTheirEndBeforeTheLastValueAndTurnBackWhereTheyStand) {
    EasingValueAnimation animation;
    std::vector<float> at_ends;
    animation.EventAction().Connect([&](Action action) {
        if (action == Action::Ended) at_ends.push_back(animation.Value());
    });
    animation.Play();
    Step(animation, 0.05f, 2);
    // Ended comes while the value is still that of the frame before, 0.5; afterwards it is set to
    // 1.
    EXPECT_EQ(at_ends, std::vector{0.5f});
    EXPECT_EQ(animation.Value(), 1);
    EXPECT_TRUE(animation.IsEnded());

    animation.Play(0.5f);
    // Goes on from 0.5 instead of starting at 1: 0.025 seconds are a quarter of the way and leave
    // 0.25. Reaching 0 raises Ended too, though IsEnded stays false.
    animation.PlayReverse();
    Step(animation, 0.025f);
    EXPECT_FLOAT_EQ(animation.Value(), 0.25f);
    Step(animation, 0.05f);
    EXPECT_EQ(animation.Value(), 0);
    EXPECT_EQ(at_ends.size(), 2u);
    EXPECT_FALSE(animation.IsEnded());
}

TEST_F(Animations, ALoopedSwitchBlinksUntilItIsStopped) {
    SwitchAnimation blink;
    blink.SetDuration(1);
    blink.SetLooped(true);
    blink.Play();
    blink.EventAction().Connect([] { ADD_FAILURE() << "a loop has no end"; });
    std::string seen;
    for (int frame = 0; frame < 10; ++frame) {
        if (frame == 7) blink.Stop();
        Step(blink, 0.25f);
        seen += blink.Value() ? '#' : '.';
    }
    // On in the second half of each second, seen here at 0.75; stopped while on, it stays on.
    EXPECT_EQ(seen, "..#...####");
}

TEST_F(Animations, CountersRoundToEvenAndEndOnTheTrueAmount) {
    struct Case {
        std::uint64_t min, max;
        float progress;
        std::uint64_t shown;
    };
    // 2.5 goes to 2 and 3.5 to 4. The last two maxima don't fit a float, so at progress 1 the
    // maximum itself must be shown.
    const Case cases[] = {
        {0, 5, 0.5f, 2},      {0, 5, 0.7f, 4}, {10, 20, 0, 10}, {0, 16'777'217, 1, 16'777'217},
        {7, ~0ull, 1, ~0ull},
    };
    for (const Case& c : cases) {
        UlongNumbersAnimation counter;
        counter.SetDuration(1);
        counter.SetValues(c.min, c.max);
        counter.Play(c.progress);
        EXPECT_EQ(counter.Number(), c.shown) << c.max << " at " << c.progress;
    }
}

TEST_F(Animations, ASequenceWaitsForEachEntryAndItsDelay) {
    EasingValueAnimation first, second;
    first.SetDuration(0.5f);
    second.SetDuration(0.5f);
    AnimationContainer sequence;
    sequence.Play();
    EXPECT_FALSE(sequence.IsPlaying());

    sequence.AddAnimation(first, PlayMode::Forward, PlaySequence::Parallel, 0);
    sequence.AddAnimation(second, PlayMode::Reverse, PlaySequence::InSeries, 0.5f);
    int completed = 0;
    sequence.EventComplete().Connect([&] { ++completed; });
    sequence.Play();
    EXPECT_EQ(second.Value(), 1);
    // One second covers first and the delay. Play had already put second at 1, where its way back
    // begins.
    Step(sequence, 0.25f, 4);
    EXPECT_EQ(first.Value(), 1);
    EXPECT_FALSE(second.IsPlaying());
    Step(sequence, 0.25f, 2);
    // Halfway at 1.5 seconds, one frame behind the plain sum of 0.5 + 0.5 + 0.5.
    EXPECT_EQ(second.Value(), 0.5f);
    EXPECT_EQ(completed, 0);
    Step(sequence, 0.25f, 5);
    EXPECT_EQ(second.Value(), 0);
    EXPECT_EQ(completed, 1);

    sequence.Play();
    sequence.ToEndValues();
    // Longer than the whole run: after the jump to the end no completion is reported.
    Step(sequence, 0.25f, 9);
    EXPECT_EQ(first.Value(), 1);
    EXPECT_EQ(second.Value(), 0);
    EXPECT_EQ(completed, 1);
}

TEST_F(Animations, AMasksWindowCirclesClockwiseFromBelow) {
    Components::Register([](ComponentList& list) {
        AddEngineComponents(list);
        AddValueAnimations(list);
    });
    TestContent content;
    SceneObject& logo = content.Place(
        "<Object name='Logo'><Rectangle size='600 500'/><RectMask/>"
        "<RectMask2DCircleAnimation logoMask='.'/></Object>");
    Step(*logo.Find<RectMask2DCircleAnimation>(), 0.25f, 3);  // a quarter turn
    // The window is 600 - 60 - 420 = 120 wide with its middle at 120, which is 180 left of the
    // logo's; in height it is centred. From below, a quarter turn clockwise ends on the left.
    const Insets& insets = logo.Find<RectMask>()->Padding();
    EXPECT_NEAR(insets.left, 60, 0.01);
    EXPECT_NEAR(insets.right, 420, 0.01);
    EXPECT_NEAR(insets.top, 190, 0.01);
    EXPECT_NEAR(insets.bottom, 190, 0.01);
}

}  // namespace
