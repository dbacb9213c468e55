/*
 * Checks the number ranges from their text form to the draws made from them. Parsing goes through
 * expect_range, which also checks what a failed parse leaves behind. The other tests cover whether
 * the upper bound belongs to a range, how two ranges overlap and compare, and which values
 * RandIntersect can return.
 */
#include "core/texts/ranges.h"

#include <gtest/gtest.h>

#include <limits>
#include <optional>
#include <stdexcept>

#include "core/math/game_random.h"

namespace {

template <class Range>
void expect_range(const char* text, std::optional<Range> expected) {
    SCOPED_TRACE(text);
    // Starts with values of its own, so that a failed parse is seen to overwrite them with a
    // default range.
    Range range{1, 2};
    EXPECT_EQ(Range::TryParse(text, range), expected.has_value());
    EXPECT_EQ(range, expected.value_or(Range{}));
}

}  // namespace

TEST(RangeText, ReadsBoundsInEitherOrderAndRejectsTheRest) {
    expect_range<RangeFloat>("#f:0.5,0.2", RangeFloat{0.2f, 0.5f});
    expect_range<RangeFloat>(" #f : 0.2 , 0.5 ", RangeFloat{0.2f, 0.5f});
    expect_range<RangeFloat>("#f:1,x", {});
    expect_range<RangeInt>("#i:-3,5", RangeInt{-3, 5});
    expect_range<RangeInt>("#i:1:2", RangeInt{1, 2});
    // A dash separates unsigned bounds only; here it could be a minus sign.
    expect_range<RangeInt>("#i:3-5", {});
    expect_range<RangeInt>("#i:1,2,3", {});
    expect_range<RangeInt>("#i:5", {});
    expect_range<RangeInt>("#I:1,2", {});
    expect_range<RangeInt>("", {});
    expect_range<RangeUlong>("#ul:300-150", RangeUlong{150, 300});
    expect_range<RangeUlong>("#i:1,2", {});
    // RangeUShort shares the #i prefix with RangeInt but accepts the dash, and 65536 is one above
    // its largest value.
    expect_range<RangeUShort>("#i:3-5", RangeUShort{3, 5});
    expect_range<RangeUShort>("#i:3,65536", {});

    EXPECT_EQ((RangeInt{-3, 5}.ToXmlString()), "#i:-3,5");
    EXPECT_EQ((RangeUlong{150, 300}.ToXmlString()), "#ul:150,300");
    EXPECT_EQ((RangeUlong{150, 300}.ToString()), "[150,300]");
}

TEST(Ranges, DifferInTheirUpperBound) {
    // Include leaves the upper bound out, while Inside counts it in.
    EXPECT_TRUE((RangeInt{-3, 5}.Include(-3)));
    EXPECT_FALSE((RangeInt{-3, 5}.Include(5)));
    EXPECT_FALSE((RangeFloat{0, 1}.Include(1)));
    EXPECT_TRUE((RangeUlong{150, 300}.Inside(300)));
}

TEST(Ranges, MeetWhenTheyShareAValue) {
    EXPECT_TRUE((RangeUlong{1, 5}.Intersect({5, 9})));
    EXPECT_FALSE((RangeUlong{1, 5}.Intersect({6, 9})));
    EXPECT_TRUE((RangeUlong{1, 9}.Intersect({3, 4})));
    EXPECT_TRUE((RangeUlong{3, 4}.Intersect({1, 9})));
    // The intersection takes the larger lower bound and the smaller upper one. Ranges that do not
    // meet come out reversed, here {5, 3}, which IsValid reports.
    EXPECT_EQ((RangeInt{0, 3}.Intersection({5, 9})), (RangeInt{5, 3}));
    EXPECT_FALSE((RangeInt{5, 3}.IsValid()));
    // Lower bounds are compared first, and upper bounds decide when those are equal.
    EXPECT_EQ((RangeUlong{1, 9}.CompareTo({2, 3})), -1);
    EXPECT_EQ((RangeUlong{1, 9}.CompareTo({1, 3})), 1);
    EXPECT_EQ((RangeUlong{1, 3}.CompareTo({1, 3})), 0);
}

TEST(Ranges, DrawFromWhatTheyShare) {
    constexpr std::uint64_t max = std::numeric_limits<std::uint64_t>::max();
    bool reached_max = false;
    for (int i = 0; i < 200; ++i) {
        // The shared part is 4 to 5. With true its upper bound can be drawn; without it 4 is the
        // only result.
        const std::uint64_t level = RangeUlong{1, 5}.RandIntersect({4, 9}, true);
        EXPECT_TRUE(level == 4 || level == 5);
        reached_max |= level == 5;
        EXPECT_EQ((RangeUlong{1, 5}.RandIntersect({4, 9})), 4u);
        // Between the ranges when they do not meet.
        const std::uint64_t between = RangeUlong{1, 3}.RandIntersect({7, 9}, true);
        EXPECT_TRUE(between >= 3 && between <= 7) << between;
    }
    EXPECT_TRUE(reached_max);
    EXPECT_EQ((RangeUlong{7, 7}.RandIntersect({7, 7}, true)), 7u);
    // Including the upper bound must not wrap: max + 1 would be 0 in 64 bits.
    EXPECT_EQ((RangeUlong{max, max}.RandIntersect({0, max}, true)), max);
    EXPECT_THROW((RangeInt{5, 3}.Rand()), std::invalid_argument);
    EXPECT_THROW((RangeUShort{5, 3}.Rand()), std::invalid_argument);
}
