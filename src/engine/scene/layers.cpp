#include "engine/scene/layers.h"

#include <algorithm>
#include <array>
#include <string>

#include "engine/base/numbers.h"

namespace engine::Layers {
namespace {

std::array<std::string, 32> names;

}  // namespace

void SetNames(std::span<const EnumWord> words) {
    for (const EnumWord& word : words) names.at(static_cast<std::size_t>(word.value)) = word.word;
}

std::optional<int> Find(std::string_view text) {
    if (const auto number = ParseNumber<int>(text); number && *number >= 0 && *number < 32) return number;
    const auto found = std::find(names.begin(), names.end(), text);
    if (text.empty() || found == names.end()) return {};
    return static_cast<int>(found - names.begin());
}

void Reset() {
    names = {};
}

}  // namespace engine::Layers
