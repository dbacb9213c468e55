#include <gtest/gtest.h>

#include <limits>

#include "core/math/bound_box_2d.h"
#include "core/math/easing_functions.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"

using namespace UtilsMath;

namespace {

constexpr std::uint64_t kMax = std::numeric_limits<std::uint64_t>::max();

}  // namespace

TEST(Amounts, RoundPricesToTheirStep) {
    const std::pair<std::uint64_t, std::uint64_t> cases[] = {
        {0, 5},
        {5, 5},
        {6, 5},
        {7, 5},
        {8, 10},
        {13, 15},
        {21, 20},
        {202, 200},
        {222, 220},
        {985, 985},
        {999, 1000},
        {1364, 1360},
        {1365, 1360},
        {2867, 2870},
        {5349, 5300},
        {5350, 5400},
        {5365, 5400},
        {5450, 5400},
        {kMax, kMax / 100 * 100},
    };
    for (const auto& [price, rounded] : cases) EXPECT_EQ(RoundPrice(price), rounded) << price;
}

TEST(Amounts, ChangeByPercentWithinTheirLimits) {
    struct Case {
        std::uint64_t value;
        float percent;
        std::uint64_t expected;
    };
    const Case cases[] = {
        {100, 0.15f, 115}, {100, 0.004f, 100}, {100, 0.006f, 101}, {100, -0.006f, 99}, {10, -0.99f, 1},
        {5, -2, 0},        {kMax, 0.5f, kMax}, {kMax, -1, 0},      {kMax, 0, kMax},
    };
    for (const auto& c : cases)
        EXPECT_EQ(AddPercentToUlong(c.value, c.percent), c.expected) << c.value << " " << c.percent;
}

TEST(Amounts, SpreadWithinTheirLimits) {
    struct Case {
        std::uint64_t value, spread, min, max;
        RangeUlong expected;
    };
    const Case cases[] = {
        {3, 5, 1, 100, {1, 8}},
        {98, 5, 1, 100, {93, 100}},
        {3, 200, 1, 100, {1, 100}},
        {kMax, kMax, 0, kMax, {0, kMax}},
        {kMax - 1, 5, 0, kMax, {kMax - 6, kMax}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(GetRangeUlongWithSpread(c.value, c.spread, c.min, c.max), c.expected) << c.value;

    RangeUlong seen{kMax, 0};
    for (int i = 0; i < 500; ++i) {
        const std::uint64_t value = GetUlongWithSpread(5, 3, 3, 100);
        seen = {std::min(seen.Min, value), std::max(seen.Max, value)};
    }
    EXPECT_EQ(seen, (RangeUlong{3, 8}));
}

TEST(TimeText, SaysHowLongInThreeWays) {
    struct Case {
        double seconds;
        const char *as_long, *as_short, *without_seconds;
    };
    const Case cases[] = {
        {3725, "1h 02m 05s", "1h 02m 05s", "1h 02m"},
        {3600, "1h 00m 00s", "1h", "1h 00m"},
        {3605, "1h 00m 05s", "1h 05s", "1h 00m"},
        {3720, "1h 02m 00s", "1h 02m", "1h 02m"},
        {120, "2m 00s", "2m", "2m"},
        {125, "2m 05s", "2m 05s", "2m"},
        {59.9, "59s", "59s", "59s"},
        {3599.9999, "59m 59s", "59m 59s", "59m"},
        {119.999999, "1m 59s", "1m 59s", "1m"},
        {0, "0s", "0s", "0s"},
        {-30, "0s", "0s", "0s"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(GetTimeText(c.seconds, TimeStringType::Long), c.as_long);
        EXPECT_EQ(GetTimeText(c.seconds, TimeStringType::Short), c.as_short);
        EXPECT_EQ(GetTimeText(c.seconds, TimeStringType::NoSeconds), c.without_seconds);
    }
}

TEST(Angles, StayWithinOneTurn) {
    struct Case {
        float angle, signed_angle, positive;
    };
    const Case cases[] = {
        {180, 180, 180}, {-180, 180, 180}, {540, 180, 180},     {190, -170, 190},
        {360, 0, 0},     {-10, -10, 350},  {-1e-9f, -1e-9f, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(NormalizeAngle(c.angle), c.signed_angle);
        EXPECT_EQ(NormalizeAngle360(c.angle), c.positive);
    }
    EXPECT_LT(NormalizeAngle360(1e30f), 360);  // also ends
}

TEST(Vectors, TurnAboutAnAxisAsTheWorldDoes) {
    const Vec3 turned = RotateVector(engine::kForward, engine::kUp * 3.0f, 90);
    EXPECT_NEAR(glm::distance(turned, engine::kRight), 0, 1e-6);
    EXPECT_EQ(RotateVector(engine::kForward, engine::FromEuler({0, 90, 0})).x, turned.x);
    EXPECT_NEAR(glm::distance(RotateVector2D({1, 0}, 1.5707963f), Vec2(0, 1)), 0, 1e-6);
    EXPECT_EQ(GetMoveDirectionVector({0, 5, 0}), Vec3(0));
    EXPECT_EQ(GetMoveDirectionVector({0, 5, 2}), engine::kForward);
}

TEST(Vectors, MoveTowardsATargetButNotPastIt) {
    EXPECT_EQ(Move(0.0f, 1.0f, 0.3f), 0.3f);
    EXPECT_EQ(Move(0.9f, 1.0f, 0.3f), 1.0f);
    EXPECT_EQ(Move(2.0f, 1.0f, 0.5f), 1.5f);
    EXPECT_EQ(Move(Vec2(0), Vec2(1, 0), 5), Vec2(1, 0));
    EXPECT_EQ(Move(Vec3(3, 4, 0), Vec3(0), 2.5f), Vec3(1.5f, 2, 0));
    EXPECT_EQ(Move(Vec3(1), Vec3(1), 2), Vec3(1));
}

TEST(Geometry, FindsNearestPointsAndHits) {
    Vec3 point;
    EXPECT_EQ(GetSegmentDistance(Vec3(0), Vec3(4, 0, 0), Vec3(1, 3, 0), point), 3);
    EXPECT_EQ(point, Vec3(1, 0, 0));
    EXPECT_EQ(GetSegmentSqrDistance(Vec3(0), Vec3(4, 0, 0), Vec3(6, 0, 0), point), 4);
    EXPECT_EQ(GetSegmentNearestPoint(Vec3(2), Vec3(2), Vec3(6)), Vec3(2));

    EXPECT_TRUE(RayCircleCast({5, 1}, 1.5f, {0, 0}, {1, 0}));
    EXPECT_FALSE(RayCircleCast({5, 2}, 1.5f, {0, 0}, {1, 0}));
    EXPECT_FALSE(RayCircleCast({-5, 0}, 1.5f, {0, 0}, {1, 0}));
    EXPECT_TRUE(RayCircleCast({-1, 0}, 1.5f, {0, 0}, {1, 0}));  // starts inside

    const Vec4 floor(0, 1, 0, -2);  // at height 2
    EXPECT_TRUE(PlaneRayIntersection(floor, {1, 5, 1}, {0, -1, 0}, point));
    EXPECT_EQ(point, Vec3(1, 2, 1));
    EXPECT_FALSE(PlaneRayIntersection(floor, {1, 5, 1}, {0, 1, 0}, point));
    EXPECT_FALSE(PlaneRayIntersection(floor, {1, 5, 1}, {1, 0, 0}, point));
    EXPECT_EQ(point, Vec3(0));
}

TEST(GroundBox, KnowsWhatCrossesIt) {
    const BoundBox2D box{{0, 0, 0}, {4, 0, 2}};
    EXPECT_EQ(box.Square(), 8);
    EXPECT_FALSE(box.Inside(Vec3(0, 0, 1)));
    EXPECT_TRUE(box.Inside(BoundBox2D{{1, 0, 0.5f}, {2, 0, 1}}));

    struct Case {
        Vec3 start, end;
        bool crosses;
    };
    const Case cases[] = {
        {{-1, 0, 1}, {5, 0, 1}, true},                                        // straight through, both ways
        {{1, 0, -1}, {1, 0, 3}, true},       {{-1, 0, 1}, {1, 0, 3}, false},  // past a corner
        {{-1, 0, 0.5f}, {1, 0, 2.2f}, true}, {{-1, 0, 3}, {5, 0, 3}, false}, {{1, 0, 1}, {9, 0, 9}, true},
    };
    for (const auto& c : cases)
        EXPECT_EQ(box.Cross(c.start, c.end), c.crosses) << c.start.x << " " << c.end.z;
    EXPECT_TRUE(box.Cross(Vec3(-1, 0, -1), 1.5f));
    EXPECT_FALSE(box.Cross(Vec3(-1, 0, -1), 1.4f));
    EXPECT_EQ(box.Nearest({3, 0, 5}), Vec3(3, 0, 2));
    EXPECT_EQ(box.Nearest({-2, 0, 1}), Vec3(0, 0, 1));
}

TEST(Easing, RunsFromZeroToOne) {
    using enum EasingFunctions::Type;
    struct Case {
        EasingFunctions::Type type;
        float quarter, three_quarters;
    };
    const Case cases[] = {
        {Linear, 0.25f, 0.75f},
        {EaseInBack, -0.0641366f, 0.1825903f},
        {EaseOutBack, 0.8174097f, 1.0641366f},
        {EaseInOutBack, -0.0996818f, 1.0996818f},
        {EaseInCubic, 0.015625f, 0.421875f},
        {EaseOutCubic, 0.578125f, 0.984375f},
        {EaseInOutCubic, 0.0625f, 0.9375f},
        {EaseInSine, 0.0761205f, 0.6173166f},
        {EaseOutSine, 0.3826834f, 0.9238795f},
        {EaseInOutSine, 0.1464466f, 0.8535534f},
        {Sin, 0.7071068f, 0.7071068f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.type));
        EXPECT_NEAR(EasingFunctions::GetValue(c.type, 0), 0, 1e-6);
        EXPECT_NEAR(EasingFunctions::GetValue(c.type, 0.25f), c.quarter, 1e-6);
        EXPECT_NEAR(EasingFunctions::GetValue(c.type, 0.75f), c.three_quarters, 1e-6);
        EXPECT_NEAR(EasingFunctions::GetValue(c.type, 1), c.type == Sin ? 0 : 1, 1e-6);
    }
}
