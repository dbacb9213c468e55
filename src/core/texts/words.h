#pragma once

#include <optional>
#include <string_view>

#include "core/texts/number_forms.h"
#include "engine/base/enum_words.h"
#include "engine/base/xml_audit.h"

/// How loaders read the words of enumerations. White space around a word does not count.
namespace Words {

/// Here it does.
template <class E>
std::optional<E> ParseExact(std::string_view text) {
    const auto value = engine::ParseEnum<E>(text);
    if (!value) engine::XmlAudit::NoteUnknownWord(NumberForms::Trim(text));
    return value;
}

template <class E>
std::optional<E> Parse(std::string_view text) {
    return ParseExact<E>(NumberForms::Trim(text));
}

template <class E>
std::optional<E> ParseAnyCase(std::string_view text) {
    for (const auto& [word, value] : engine::EnumWords<E>())
        if (NumberForms::EqualIgnoringCase(NumberForms::Trim(text), word)) return static_cast<E>(value);
    engine::XmlAudit::NoteUnknownWord(NumberForms::Trim(text));
    return {};
}

}  // namespace Words
