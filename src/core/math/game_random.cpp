/*
 * Keeps one number sequence per `RandomType` and turns its draws into integers, floats, vectors,
 * chances and weighted picks. Every draw advances the chosen stream, so with a fixed seed the
 * results depend on the order and number of calls made before them.
 */
#include "core/math/game_random.h"

#include <array>
#include <numeric>
#include <random>

#include "core/files/game_log.h"
#include "core/math/random_stream.h"

namespace GameRandom {
namespace {

RandomStream& stream(RandomType random_type) {
    // Built on first use and seeded from the system's random device; `SetSeed` later replaces a
    // whole stream, which restarts its sequence.
    static std::array<RandomStream, 2> streams = [] {
        std::random_device device;
        const auto seed = [&] { return static_cast<std::int32_t>(device()); };
        return std::array{RandomStream(seed()), RandomStream(seed())};
    }();
    return streams[static_cast<std::size_t>(random_type)];
}

}  // namespace

void SetSeed(std::int32_t seed, RandomType random_type) {
    stream(random_type) = RandomStream(seed);
}

std::int32_t Rand(std::int32_t min, std::int32_t max, RandomType random_type) {
    return stream(random_type).Integer(min, max);
}

std::uint16_t Rand(std::uint16_t min, std::uint16_t max, RandomType random_type) {
    return static_cast<std::uint16_t>(stream(random_type).Integer(min, max));
}

float Rand(float min, float max, RandomType random_type) {
    return min + (max - min) * GetValue(random_type);
}

Vec3 Rand(Vec3 min, Vec3 max, RandomType random_type) {
    // One draw per axis, x first. Another order would give other vectors for the same seed.
    const float x = Rand(min.x, max.x, random_type);
    const float y = Rand(min.y, max.y, random_type);
    const float z = Rand(min.z, max.z, random_type);
    return {x, y, z};
}

std::uint64_t RandUlong(std::uint64_t min, std::uint64_t max, RandomType random_type) {
    return stream(random_type).Integer64(min, max);
}

float GetValue(RandomType random_type) {
    // The fraction is below 1 as a double, but the largest ones round to exactly 1 as a float.
    return static_cast<float>(stream(random_type).Fraction());
}

bool CheckChance(float chance, RandomType random_type) {
    // Compared as a double, the fraction stays below 1, so a chance of 1 cannot fail; the strict
    // comparison keeps 0 from succeeding.
    return stream(random_type).Fraction() < chance;
}

int GetRandomFromChances(std::span<const float> chances, RandomType random_type) {
    if (chances.size() == 1) return 0;
    const float sum = std::accumulate(chances.begin(), chances.end(), 0.0f);
    // Written as a negation so that a sum that is not a number also ends here, as does an empty
    // list.
    if (!(sum > 0)) {
        GameLog::Warning("GameRandom::GetRandomFromChances: chances sum shouldn't be zero!");
        return 0;
    }
    const float value = GetValue(random_type);
    const int last = static_cast<int>(chances.size()) - 1;
    float total = 0;
    // Weights 1 and 3 give the first entry up to 0.25 and the second above it. The last entry
    // needs no test: it takes whatever remains, even if rounding leaves the total below 1.
    for (int i = 0; i < last; ++i) {
        total += chances[static_cast<std::size_t>(i)] / sum;
        if (value <= total) return i;
    }
    return last;
}

}  // namespace GameRandom
