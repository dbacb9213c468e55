#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/enum_words.h"
#include "engine/base/math.h"
#include "engine/base/numbers.h"
#include "engine/scene/component.h"
#include "engine/scene/layers.h"

/// How scenes, templates and records write single values.
namespace engine {

/// A type of its own reads itself: `static bool TryParse(std::string_view text, T& value)`.
template <class T>
concept ReadsItself = requires(std::string_view text, T& value) {
    { T::TryParse(text, value) } -> std::same_as<bool>;
};

std::string_view Trimmed(std::string_view text);
/// The parts between the commas, trimmed. An empty text has none.
std::vector<std::string_view> SplitList(std::string_view text);
/// The parts between white space.
std::vector<std::string_view> SplitWords(std::string_view text);
/// Takes the first word off a text whose words are separated by white space; empty at the end.
std::string_view TakeWord(std::string_view& text);

/// Numbers separated by spaces; false when there are not exactly as many as asked for.
bool ParseRow(std::string_view text, float* values, int count);

bool ParseValue(std::string_view text, bool& value);   // "true", "false"
bool ParseValue(std::string_view text, Color& value);  // "#RRGGBB", "#RRGGBBAA", "1 0.8 0.2", "1 0.8 0.2 0.5"
bool ParseValue(std::string_view text, Quat& value);   // degrees about x, y and z
bool ParseValue(std::string_view text, LayerMask& value);  // "Wall, Door", or all bits as one number
inline bool ParseValue(std::string_view text, Vec2& value) {
    return ParseRow(text, &value.x, 2);
}
inline bool ParseValue(std::string_view text, Vec3& value) {
    return ParseRow(text, &value.x, 3);
}
inline bool ParseValue(std::string_view text, Vec4& value) {
    return ParseRow(text, &value.x, 4);
}
inline bool ParseValue(std::string_view text, std::string& value) {
    value = text;
    return true;
}

namespace detail {

/// `long` and `long long` are two types of one size; numbers are read as the named one.
template <class T>
using FixedSize = std::conditional_t<!std::is_integral_v<T> || sizeof(T) != 8, T,
                                     std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>>;

}  // namespace detail

template <class T>
requires(std::is_arithmetic_v<T> || std::is_enum_v<T> ||
         ReadsItself<T>) bool ParseValue(std::string_view text, T& value) {
    if constexpr (ReadsItself<T>) {
        return T::TryParse(text, value);
    } else if constexpr (std::is_enum_v<T>) {
        const auto found = ParseEnum<T>(text);
        if (found) value = *found;
        return found.has_value();
    } else {
        const auto found = ParseNumber<detail::FixedSize<T>>(text);
        if (found) value = *found;
        return found.has_value();
    }
}

/// What a text should have been, for the line that says it was not.
template <class T>
constexpr std::string_view ValueName() {
    if constexpr (std::is_same_v<T, bool>) return "truth value (true, false)";
    if constexpr (std::is_integral_v<T>) return "whole number of this size";
    if constexpr (std::is_floating_point_v<T>) return "number";
    if constexpr (std::is_same_v<T, Vec2>) return "row of 2 numbers";
    if constexpr (std::is_same_v<T, Vec3>) return "row of 3 numbers";
    if constexpr (std::is_same_v<T, Vec4>) return "row of 4 numbers";
    if constexpr (std::is_same_v<T, Quat>) return "row of 3 angles";
    if constexpr (std::is_same_v<T, Color>) return "colour (#RRGGBB, #RRGGBBAA, or 3 or 4 numbers)";
    return detail::TypeName<T>();
}

}  // namespace engine
