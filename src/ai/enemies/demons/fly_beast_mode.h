#pragma once

#include <cstdint>
#include <string_view>

#include "core/texts/words.h"

/// The numbers are those that the animators know.
enum class FlyBeastMode : std::int32_t { Fly, Landing, Ground };

/// In any letter case; an unknown word means `Fly`.
inline FlyBeastMode GetFlyBeastMode(std::string_view word) {
    return Words::ParseAnyCase<FlyBeastMode>(word).value_or(FlyBeastMode::Fly);
}
