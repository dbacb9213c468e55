#include "core/texts/localized_text.h"

#include "core/math/game_random.h"
#include "engine/templates/fields.h"

void TMPTextLocalization::Describe(engine::Fields& fields) {
    Text::Describe(fields);
    fields("fontType", fontType);
}

void TMPTextLocalization::Created() {
    Text::Created();
    if (Localization::IsLoaded()) UpdateFont();
    Localization::RegisterText(*this);
}

void TMPTextLocalization::Destroyed() {
    Localization::UnregisterText(*this);
    Text::Destroyed();
}

void Translate::Describe(engine::Fields& fields) {
    fields("text", text);
    fields("localizationKey", localizationKey);
}

void Translate::Created() {
    if (text) text->SetContent(Localization::Translated(localizationKey));
}

void PhrasesList::Describe(engine::Fields& fields) {
    fields("phrasesKeys", phrasesKeys);
}

std::string PhrasesList::GetRandomPhrase() const {
    if (phrasesKeys.empty()) return {};
    const auto drawn = GameRandom::Rand(0, static_cast<std::int32_t>(phrasesKeys.size()), GameRandom::Main);
    const std::string& key = phrasesKeys[static_cast<std::size_t>(drawn)];
    return Localization::Translated(key);
}
