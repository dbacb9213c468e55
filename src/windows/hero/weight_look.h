#pragma once

#include <cstdint>
#include <string>

#include "engine/base/math.h"

namespace engine {
class Fields;
}
enum class OverweightStatus : std::int32_t;

/// How the hero's load is written: the more it hinders him, the redder.
struct WeightLook {
    /// "1,234.6 / 50.0 kg", in every language, with the first number coloured.
    std::string Text(float weight, float capacity, OverweightStatus status) const;

    void Describe(engine::Fields& fields);

    engine::Color goodWeightColor{0, 1, 0, 1};
    engine::Color normalWeightColor{1, 0.92156863f, 0.015686275f, 1};
    engine::Color badWeightColor{1, 0, 0, 1};
};
