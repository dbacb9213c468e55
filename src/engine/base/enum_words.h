#pragma once

#include <array>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

/// Turns any enumeration into its words and back, so that nobody writes a table of names.
/// Values from -1 to 255 are found; an enumeration with larger ones says so:
///     template <> inline constexpr int engine::kLastEnumValue<SoundKind> = 1000;
namespace engine {

template <class E>
inline constexpr int kLastEnumValue = 255;

struct EnumWord {
    std::string_view word;
    int value;
};

namespace detail {

/// The compiler's own name of this function lists the name of every value in `V`.
template <class E, E... V>
constexpr std::string_view ListedValues() {
    return __PRETTY_FUNCTION__;
}

std::vector<EnumWord> WordsFromList(std::string_view listed, int first);

template <class E, int First, int... I>
std::vector<EnumWord> Words(std::integer_sequence<int, I...>) {
    return WordsFromList(ListedValues<E, static_cast<E>(First + I)...>(), First);
}

}  // namespace detail

/// All words of an enumeration in order of value. Of two words for one value the compiler knows the first.
template <class E>
std::span<const EnumWord> EnumWords() {
    static_assert(std::is_enum_v<E>);
    constexpr int first = std::is_signed_v<std::underlying_type_t<E>> ? -1 : 0;
    constexpr int last = sizeof(E) == 1 && first < 0 ? 127 : kLastEnumValue<E>;
    static const std::vector<EnumWord> words =
        detail::Words<E, first>(std::make_integer_sequence<int, last - first + 1>());
    return words;
}

/// Empty for a value without a word.
template <class E>
std::string_view EnumText(E value) {
    for (const auto& entry : EnumWords<E>())
        if (entry.value == static_cast<int>(value)) return entry.word;
    return {};
}

/// The word must stand exactly as in the code.
template <class E>
std::optional<E> ParseEnum(std::string_view word) {
    for (const auto& entry : EnumWords<E>())
        if (entry.word == word) return static_cast<E>(entry.value);
    return {};
}

}  // namespace engine
