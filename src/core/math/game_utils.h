#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "core/texts/ranges.h"
#include "engine/base/enum_words.h"

/// Small companions of the random picks.
namespace GameUtils {

/// How often an item gets the player's own level. The balance values set it.
inline float player_level_item_chance = 0.4f;

/// The level of a generated item: sometimes the player's, when both ranges allow it, otherwise any that both
/// ranges have.
std::uint64_t GetItemLevel(std::uint64_t player_level, const RangeUlong& possible_levels,
                           const RangeUlong& item_levels);

/// Keeps the keys.
template <class ListsByKey>
void ClearDictionaryLists(ListsByKey& dictionary) {
    for (auto& entry : dictionary) entry.second.clear();
}

/// True when some list has an element.
template <class ListsByKey>
bool IsDictionaryNotEmpty(const ListsByKey& dictionary) {
    return std::ranges::any_of(dictionary, [](const auto& entry) { return !entry.second.empty(); });
}

}  // namespace GameUtils

namespace ListExtension {

/// With the last element, this prepares a removal that moves no other.
template <class T>
void Swap(std::vector<T>& list, int index0, int index1) {
    std::swap(list[static_cast<std::size_t>(index0)], list[static_cast<std::size_t>(index1)]);
}

}  // namespace ListExtension

namespace EnumUtils {

/// For tables with one entry per value.
template <class E>
int GetEnumCount() {
    return static_cast<int>(engine::EnumWords<E>().size());
}

}  // namespace EnumUtils
