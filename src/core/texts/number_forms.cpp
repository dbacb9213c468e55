#include "core/texts/number_forms.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

#include "engine/base/numbers.h"

namespace NumberForms {
namespace {

std::string_view trim(std::string_view text, std::string_view spaces) {
    const std::size_t first = text.find_first_not_of(spaces);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(spaces) - first + 1);
}

std::string_view without_plus(std::string_view text) {
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return text;
}

/// The spellings that all floats share.
template <class T>
std::optional<T> parse_float(std::string_view text) {
    constexpr T infinity = std::numeric_limits<T>::infinity();
    if (text == "Infinity") return infinity;
    if (text == "-Infinity") return -infinity;
    if (text == "NaN") return std::numeric_limits<T>::quiet_NaN();
    return engine::ParseNumber<T>(without_plus(text));
}

}  // namespace

template <std::integral T>
std::optional<T> ParseInteger(std::string_view text) {
    text = without_plus(Trim(text));
    if (std::is_unsigned_v<T> && text.starts_with('-')) {
        const auto value = engine::ParseNumber<T>(text.substr(1));
        return value == T{0} ? value : std::nullopt;
    }
    return engine::ParseNumber<T>(text);
}

template std::optional<std::int8_t> ParseInteger(std::string_view);
template std::optional<std::int16_t> ParseInteger(std::string_view);
template std::optional<std::int32_t> ParseInteger(std::string_view);
template std::optional<std::int64_t> ParseInteger(std::string_view);
template std::optional<std::uint8_t> ParseInteger(std::string_view);
template std::optional<std::uint16_t> ParseInteger(std::string_view);
template std::optional<std::uint32_t> ParseInteger(std::string_view);
template std::optional<std::uint64_t> ParseInteger(std::string_view);

template <std::floating_point T>
std::optional<T> ParseFloat(std::string_view text) {
    text = trim(text, " \t\r\n");
    if (text == "INF") return std::numeric_limits<T>::infinity();
    if (text == "-INF") return -std::numeric_limits<T>::infinity();
    return parse_float<T>(text);
}

template std::optional<float> ParseFloat(std::string_view);
template std::optional<double> ParseFloat(std::string_view);

std::optional<float> ParseComponent(std::string_view text) {
    std::string number(Trim(text));
    const auto integer_end =
        number.begin() + static_cast<std::ptrdiff_t>(std::min(number.find_first_of(".eE"), number.size()));
    number.erase(std::remove(number.begin(), integer_end, ','), integer_end);
    return parse_float<float>(number);
}

std::optional<bool> ParseBool(std::string_view text) {
    text = Trim(text);
    if (EqualIgnoringCase(text, "true")) return true;
    if (EqualIgnoringCase(text, "false")) return false;
    return {};
}

bool EqualIgnoringCase(std::string_view text, std::string_view other) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c; };
    return std::ranges::equal(text, other, {}, lower, lower);
}

std::string FloatText(float value) {
    if (std::isinf(value)) return value > 0 ? "INF" : "-INF";
    if (std::isnan(value)) return "NaN";
    return engine::NumberText(value);
}

std::string_view Trim(std::string_view text) {
    return trim(text, " \t\n\v\f\r");
}

}  // namespace NumberForms
