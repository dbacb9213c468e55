#pragma once

#include <cstdint>

#include "core/animations/animation_base.h"
#include "core/math/easing_functions.h"
#include "engine/interface/text.h"

/// Counts up to an amount, as gold and experience do at the end of a level.
class UlongNumbersAnimation : public AnimationBase {
public:
    /// `max` is not below `min`.
    void SetValues(std::uint64_t min, std::uint64_t max);
    std::uint64_t Number() const { return last_number; }

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override { return EasingFunctions::GetValue(easing, progress); }
    void set_value(float value) override;

private:
    std::uint64_t number_at(float value) const;

    std::uint64_t minValue = 0, maxValue = 0;
    EasingFunctions::Type easing = EasingFunctions::Type::Linear;
    bool setText = true;
    engine::Ref<engine::Text> text;
    std::uint64_t last_number = 0;
};
