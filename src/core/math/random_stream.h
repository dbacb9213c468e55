#pragma once

#include <array>
#include <cstdint>

/// One sequence of random numbers. A seed gives the same sequence on every machine and in every version of
/// the game, because a saved dungeon is only its seed.
class RandomStream {
public:
    explicit RandomStream(std::int32_t seed);

    /// From 0 up to 2^31 - 2. Everything below consumes these.
    std::int32_t Next();
    /// From 0 up to, but without, 1.
    double Fraction() { return Next() * (1.0 / kLargest); }
    /// Without `max` unless both are equal. Throws std::invalid_argument when `min` is the larger one.
    std::int32_t Integer(std::int32_t min, std::int32_t max);
    /// Without the larger bound; the bounds may come in either order.
    std::uint64_t Integer64(std::uint64_t min, std::uint64_t max);

private:
    static constexpr std::int32_t kLargest = 2147483647;

    double wide_fraction();

    std::array<std::int32_t, 56> state{};  // the first is never used
    std::size_t minuend = 0, subtrahend = 21;
};
