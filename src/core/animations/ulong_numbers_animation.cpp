/*
 * Turns shaped progress into a whole number between two 64-bit amounts, keeps it for the owner and
 * can write it into a text.
 */
#include "core/animations/ulong_numbers_animation.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iterator>

#include "engine/base/numbers.h"

void UlongNumbersAnimation::SetValues(std::uint64_t min, std::uint64_t max) {
    minValue = last_number = min;
    maxValue = max;
}

void UlongNumbersAnimation::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields("minValue", minValue);
    fields("maxValue", maxValue);
    fields("easing", easing);
    fields("setText", setText);
    // Described after setText, whose value decides whether the text may be absent.
    if (setText)
        fields("text", text);
    else
        fields.Optional("text", text);
}

void UlongNumbersAnimation::set_value(float value) {
    last_number = number_at(value);
    if (!setText || !text) return;
    // The largest 64-bit number has 20 digits, so the conversion always fits.
    char digits[20];
    const char* const end = std::to_chars(std::begin(digits), std::end(digits), last_number).ptr;
    text->SetContent({digits, end});
}

std::uint64_t UlongNumbersAnimation::number_at(float value) const {
    // Single precision can't tell large amounts apart, and the last number must be the true one.
    if (value == 1 || maxValue < minValue) return maxValue;
    const std::uint64_t span = maxValue - minValue;
    const float way = std::nearbyint(value * static_cast<float>(span));
    // From 10 to 20, 0.26 gives 2.6, rounded to 3, hence 13. A value of 1.2 is cut to the span and
    // gives 20.
    return minValue + std::min(engine::ToInteger<std::uint64_t>(way).value_or(0), span);
}
