/*
 * Holds entries and their weights in two parallel vectors, where equal indices belong together, so
 * both must change in step. Drawing passes the weights to `GameRandom` and uses the index it
 * returns; a caller that wants to remove what it drew takes the index instead of the entry.
 */
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "core/math/game_random.h"

/// Alternatives of which chance takes one.
template <class T>
class WeightedList {
public:
    void Add(T entry, float chance) {
        entries.push_back(std::move(entry));
        chances.push_back(chance);
    }
    // The index must exist. Later entries move down by one, so indices drawn earlier may no longer
    // fit.
    void RemoveAt(std::size_t index) {
        entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(index));
        chances.erase(chances.begin() + static_cast<std::ptrdiff_t>(index));
    }

    /// The list must not be empty. A single entry is taken without a draw.
    std::size_t DrawIndex(GameRandom::RandomType stream) const {
        return static_cast<std::size_t>(GameRandom::GetRandomFromChances(chances, stream));
    }
    // The reference points into the list and can become invalid once entries are added or removed.
    const T& Draw(GameRandom::RandomType stream) const { return entries[DrawIndex(stream)]; }

    const T& operator[](std::size_t index) const { return entries[index]; }
    bool empty() const { return entries.empty(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::vector<T> entries;
    std::vector<float> chances;
};
