#include "engine/scene/layers.h"

#include <algorithm>
#include <array>
#include <string>

namespace engine::Layers {
namespace {

std::array<std::string, 32> names;

}  // namespace

void SetName(int layer, std::string_view name) {
    names.at(static_cast<std::size_t>(layer)) = name;
}

std::optional<int> Find(std::string_view name) {
    const auto found = std::find(names.begin(), names.end(), name);
    if (name.empty() || found == names.end()) return {};
    return static_cast<int>(found - names.begin());
}

void Reset() {
    names = {};
}

}  // namespace engine::Layers
