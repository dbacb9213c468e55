#pragma once

#include <optional>
#include <string_view>

#include "core/texts/number_forms.h"
#include "engine/base/enum_words.h"

/// How loaders read the words of enumerations. White space around a word does not count.
namespace Words {

template <class E>
std::optional<E> Parse(std::string_view text) {
    return engine::ParseEnum<E>(NumberForms::Trim(text));
}

template <class E>
std::optional<E> ParseAnyCase(std::string_view text) {
    for (const auto& [word, value] : engine::EnumWords<E>())
        if (NumberForms::EqualIgnoringCase(NumberForms::Trim(text), word)) return static_cast<E>(value);
    return {};
}

}  // namespace Words
