#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string_view>

#include "engine/base/enum_words.h"

/// The 32 numbered layers that drawing and collision share. The game gives them the names that its texts use.
namespace engine {

/// A set of layers.
struct LayerMask {
    std::uint32_t bits = 0;

    constexpr LayerMask() = default;
    constexpr LayerMask(std::initializer_list<int> layers) {
        for (const int layer : layers) bits |= 1u << layer;
    }
    constexpr bool Has(int layer) const { return bits >> layer & 1; }
    bool operator==(const LayerMask&) const = default;
};

inline constexpr LayerMask kAllLayers = [] {
    LayerMask all;
    all.bits = 0xffffffff;
    return all;
}();

namespace Layers {

/// `Layers::SetNames(EnumWords<GameLayer::Layer>())`, before anything is loaded.
void SetNames(std::span<const EnumWord> words);
/// By name or number.
std::optional<int> Find(std::string_view text);
/// Forgets all names.
void Reset();

}  // namespace Layers
}  // namespace engine
