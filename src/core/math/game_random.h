#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "core/engine_types.h"

/// All chance in the game. The dungeon generator alone draws from the stream `Level` and seeds it, so that a
/// seed always builds the same level; everybody else draws from `Main`.
namespace GameRandom {

enum class RandomType { Main, Level };
using enum RandomType;

void SetSeed(std::int32_t seed, RandomType random_type);

/// Integers leave out `max` unless both are equal, and throw std::invalid_argument when `min` is larger.
std::int32_t Rand(std::int32_t min, std::int32_t max, RandomType random_type);
std::uint16_t Rand(std::uint16_t min, std::uint16_t max, RandomType random_type);
/// Rounding can make the result `max`.
float Rand(float min, float max, RandomType random_type);
Vec3 Rand(Vec3 min, Vec3 max, RandomType random_type);
/// Leaves out the larger bound; they may come in either order.
std::uint64_t RandUlong(std::uint64_t min, std::uint64_t max, RandomType random_type);
/// From 0 to 1.
float GetValue(RandomType random_type);

/// 0 never succeeds, 1 always does.
bool CheckChance(float chance, RandomType random_type);

/// The index of one of the weights, which need not add up to 1. Logs and gives 0 when all are zero.
int GetRandomFromChances(std::span<const float> chances, RandomType random_type);

/// One of the keys whose list has something in it; at least one must. Use an `OrderedMap`: what a draw picks
/// depends on the order of the keys.
template <class ListsByKey>
auto GetRandNotEmptyListKey(const ListsByKey& dictionary) {
    std::vector<typename ListsByKey::key_type> keys;
    for (const auto& [key, list] : dictionary)
        if (!list.empty()) keys.push_back(key);
    return keys.at(static_cast<std::size_t>(Rand(0, static_cast<std::int32_t>(keys.size()), Main)));
}

}  // namespace GameRandom
