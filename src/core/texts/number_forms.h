#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

/// How the game's documents spell numbers and truth values. Any other spelling gives nothing, as does a
/// number that does not fit its type. Scenes and templates have forms of their own: engine/base/values.h.
namespace NumberForms {

/// Decimal digits with an optional sign, white space around them.
template <std::integral T>
std::optional<T> ParseInteger(std::string_view text);

/// Optionally with a fraction and an exponent; infinity is "INF".
template <std::floating_point T>
std::optional<T> ParseFloat(std::string_view text);

/// A part of a vector or colour. Unlike other floats it may be grouped ("1,000.5") and has no "INF".
std::optional<float> ParseComponent(std::string_view text);

/// "true" or "false" in any letter case.
std::optional<bool> ParseBool(std::string_view text);

/// A number, a truth value or a range, whichever is asked for.
template <class T>
std::optional<T> Parse(const std::string& text) {
    if constexpr (std::is_same_v<T, bool>) {
        return ParseBool(text);
    } else if constexpr (std::is_floating_point_v<T>) {
        return ParseFloat<T>(text);
    } else if constexpr (std::is_integral_v<T>) {
        return ParseInteger<T>(text);
    } else {
        T range;
        return T::TryParse(text, range) ? std::optional(range) : std::nullopt;
    }
}

/// The shortest text that `ParseFloat` reads back as the same number.
std::string FloatText(float value);

std::string_view Trim(std::string_view text);
/// Only the letters of English have two forms here.
bool EqualIgnoringCase(std::string_view text, std::string_view other);

}  // namespace NumberForms
