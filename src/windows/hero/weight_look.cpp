#include "windows/hero/weight_look.h"

#include <algorithm>
#include <charconv>

#include "characters/effects/player_effects_manager.h"
#include "core/texts/colored.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

using engine::Color;

namespace {

Color color_of(const WeightLook& look, OverweightStatus status) {
    const Color from = look.normalWeightColor, to = look.badWeightColor;
    const auto towards_bad = [&](float share) {
        return Color{from.r + (to.r - from.r) * share, from.g + (to.g - from.g) * share,
                     from.b + (to.b - from.b) * share, from.a + (to.a - from.a) * share};
    };
    switch (status) {
        case OverweightStatus::GoodWeight:
            return look.goodWeightColor;
        case OverweightStatus::LowerStamina:
            return towards_bad(0.475f);
        case OverweightStatus::LowerSpeed:
            return towards_bad(0.65f);
        case OverweightStatus::NoRun:
            return towards_bad(0.825f);
        case OverweightStatus::NoMove:
            return to;
        default:
            return from;
    }
}

std::string with_one_decimal(float value) {
    char digits[48];  // the largest float has 39
    const auto end =
        std::to_chars(std::begin(digits), std::end(digits), std::max(0.f, value), std::chars_format::fixed, 1)
            .ptr;
    std::string text(digits, end);
    for (auto at = std::ssize(text) - 5; at > 0; at -= 3) text.insert(text.begin() + at, ',');
    return text;
}

}  // namespace

std::string WeightLook::Text(float weight, float capacity, OverweightStatus status) const {
    return Colored(color_of(*this, status), with_one_decimal(weight)) + " / " + with_one_decimal(capacity) +
           " " + GUIParts::Translated("kg");
}

void WeightLook::Describe(engine::Fields& fields) {
    fields("goodWeightColor", goodWeightColor);
    fields("normalWeightColor", normalWeightColor);
    fields("badWeightColor", badWeightColor);
}
