#include "engine/base/numbers.h"

#include <algorithm>
#include <charconv>
#include <cstdint>

namespace engine {
namespace {

template <class T>
std::string shortest_text(T value) {
    char buffer[32];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

/// Tells numbers beyond the largest from those that are nearly zero; the standard reader reports both alike.
bool is_huge(std::string_view number) {
    const std::size_t exponent_at = number.find_first_of("eE");
    const std::string_view digits = number.substr(0, exponent_at);
    const auto point = static_cast<std::int64_t>(std::min(digits.find('.'), digits.size()));
    const auto first = static_cast<std::int64_t>(digits.find_first_of("123456789"));
    std::int64_t exponent = 0;
    if (exponent_at != std::string_view::npos) {
        std::string_view text = number.substr(exponent_at + 1);
        if (text.starts_with('+')) text.remove_prefix(1);
        const auto read = std::from_chars(text.data(), text.data() + text.size(), exponent);
        if (read.ec == std::errc::result_out_of_range) return !text.starts_with('-');
    }
    return exponent > first - point;
}

}  // namespace

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    const char* end = text.data() + text.size();
    T value{};
    const auto read = std::from_chars(text.data(), end, value);
    if (read.ptr != end || read.ec == std::errc::invalid_argument) return {};
    if constexpr (std::is_floating_point_v<T>) {
        if (text.find_first_of("nN") != std::string_view::npos) return {};  // "inf" and "nan"
        if (read.ec == std::errc::result_out_of_range) {
            if (is_huge(text)) return {};
            return text.starts_with('-') ? -T{0} : T{0};
        }
    } else if (read.ec != std::errc{}) {
        return {};
    }
    return value;
}

template std::optional<std::int8_t> ParseNumber(std::string_view);
template std::optional<std::int16_t> ParseNumber(std::string_view);
template std::optional<std::int32_t> ParseNumber(std::string_view);
template std::optional<std::int64_t> ParseNumber(std::string_view);
template std::optional<std::uint8_t> ParseNumber(std::string_view);
template std::optional<std::uint16_t> ParseNumber(std::string_view);
template std::optional<std::uint32_t> ParseNumber(std::string_view);
template std::optional<std::uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

std::string NumberText(double value) {
    return shortest_text(value);
}
std::string NumberText(float value) {
    return shortest_text(value);
}

}  // namespace engine
