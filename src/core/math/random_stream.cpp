/*
 * Produces a repeatable number sequence by subtracting earlier numbers from one another. The
 * constructor spreads the seed over 55 places, and `Next` then walks two indices around them,
 * replacing one number per call. Fractions and integers of both widths are built from `Next`, so
 * changing how many draws one of them takes shifts everything that follows.
 */
#include "core/math/random_stream.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <limits>
#include <stdexcept>

namespace {

/// The sequence relies on differences that wrap.
std::int32_t difference(std::int32_t a, std::int32_t b) {
    // Unsigned arithmetic wraps by definition, whereas overflow in signed subtraction would be
    // undefined.
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}

}  // namespace

// Knuth's subtractive generator.
RandomStream::RandomStream(std::int32_t seed) {
    const auto subtract = [](std::int32_t a, std::int32_t b) {
        const std::int32_t result = difference(a, b);
        return result < 0 ? result + kLargest : result;
    };
    // The smallest 32-bit integer has no positive counterpart, so std::abs could not represent its
    // result.
    std::int32_t last =
        161803398 - (seed == std::numeric_limits<std::int32_t>::min() ? kLargest : std::abs(seed));
    state[55] = last;
    std::int32_t next = 1;
    for (std::size_t n = 1; n < 55; ++n) {
        // 21 and 55 share no factor, so the steps 21, 42, 8 and so on reach each place from 1 to
        // 54 exactly once. Place 55 is already filled.
        std::int32_t& place = state[21 * n % 55];
        place = next;
        next = subtract(last, next);
        last = place;
    }
    for (int pass = 0; pass < 4; ++pass)
        for (std::size_t n = 1; n < 56; ++n) state[n] = subtract(state[n], state[1 + (n + 30) % 55]);
}

std::int32_t RandomStream::Next() {
    // Both indices run from 1 to 55 and then return to 1, staying 21 places apart around the ring.
    minuend = minuend % 55 + 1;
    subtrahend = subtrahend % 55 + 1;
    std::int32_t value = difference(state[minuend], state[subtrahend]);
    // Keeps `Fraction` below 1, since the largest value would give exactly 1.
    if (value == kLargest) --value;
    if (value < 0) value += kLargest;
    state[minuend] = value;
    return value;
}

std::int32_t RandomStream::Integer(std::int32_t min, std::int32_t max) {
    if (min > max) throw std::invalid_argument("min");
    // Needs 64 bits, because the distance between two 32-bit bounds can be almost 2^32.
    const std::int64_t range = std::int64_t{max} - min;
    const double fraction = range <= kLargest ? Fraction() : wide_fraction();
    // Cutting the product, not the sum, keeps draws with a negative minimum even.
    return static_cast<std::int32_t>(min + static_cast<std::int64_t>(fraction * static_cast<double>(range)));
}

/// Has 32 random bits in place of 31.
double RandomStream::wide_fraction() {
    // The first draw gives the size and the second the sign. Shifting by kLargest - 1 makes the
    // lowest result 0, and the divisor is one more than the highest sum, so 1 is not reached.
    double value = Next();
    if (Next() % 2 == 0) value = -value;
    return (value + (kLargest - 1)) / (2.0 * kLargest - 1);
}

std::uint64_t RandomStream::Integer64(std::uint64_t min, std::uint64_t max) {
    if (min == max) return min;
    const auto [low, high] = std::minmax(min, max);
    const std::uint64_t range = high - low;
    // Values from the last, incomplete multiple of the range would favour the small results.
    const std::uint64_t limit = std::numeric_limits<std::uint64_t>::max() / range * range;
    // Eight draws give one byte each, lowest first. With a range of 10, the six highest 64-bit
    // values are drawn again. A power of two divides 2^64 evenly, so there every value can be
    // kept.
    std::uint64_t value;
    do {
        value = 0;
        for (int shift = 0; shift < 64; shift += 8)
            value |= static_cast<std::uint64_t>(Next() & 0xff) << shift;
    } while (value >= limit && !std::has_single_bit(range));
    return low + value % range;
}
