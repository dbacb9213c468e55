#include "engine/base/numbers.h"

#include <gtest/gtest.h>

#include <cstdint>

using namespace engine;

TEST(Numbers, ReadsFractionsThatFillTheWholeText) {
    struct Case {
        const char* text;
        std::optional<float> expected;
    };
    const Case cases[] = {
        {"1.5", 1.5f},
        {"-.5e1", -5.0f},
        {"1e", {}},
        {" 1", {}},
        {"1 ", {}},
        {"", {}},
        {"inf", {}},
        {"-nan(1)", {}},
        {"0x10", {}},
        {"1,5", {}},
        {"1e39", {}},
        {"-1e39", {}},
        {"1e-60", 0.0f},
        {"0.1e+40", {}},
        {"1e99999999999999999999", {}},
        {"1e9223372036854775807", {}},
        {"1e-99999999999999999999", 0.0f},
        {"0.0000000000000000000000000000000000001e-30", 0.0f},
        {"1000000000000000000000000000000000000000", {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(ParseNumber<float>(c.text), c.expected);
    }
}

TEST(Numbers, RefusesIntegersThatDoNotFit) {
    EXPECT_EQ(ParseNumber<std::uint64_t>("18446744073709551615"), UINT64_MAX);
    EXPECT_EQ(ParseNumber<std::uint64_t>("18446744073709551616"), std::nullopt);
    EXPECT_EQ(ParseNumber<std::uint64_t>("-1"), std::nullopt);
    EXPECT_EQ(ParseNumber<std::int8_t>("-128"), -128);
    EXPECT_EQ(ParseNumber<std::int8_t>("128"), std::nullopt);
    EXPECT_EQ(ParseNumber<int>("12.0"), std::nullopt);
}

TEST(Numbers, CutsFloatsTowardZeroAndKeepsToTheLimits) {
    EXPECT_EQ(ToInteger<int>(-1.9f), -1);
    EXPECT_EQ(ToInteger<std::uint64_t>(1e30f), UINT64_MAX);
    EXPECT_EQ(ToInteger<std::uint64_t>(18446744073709551615.0), UINT64_MAX);
    EXPECT_EQ(ToInteger<int>(-1e30), INT32_MIN);
    EXPECT_EQ(ToInteger<std::uint8_t>(-0.5f), 0);
    EXPECT_EQ(ToInteger<int>(std::numeric_limits<float>::quiet_NaN()), std::nullopt);
}

TEST(Numbers, WritesTheShortestTextThatReadsBack) {
    EXPECT_EQ(NumberText(0.1f), "0.1");
    EXPECT_EQ(NumberText(0.1), "0.1");
    EXPECT_EQ(ParseNumber<double>(NumberText(1.0 / 3)), 1.0 / 3);
}
