#pragma once

#include <string>
#include <vector>

#include "core/texts/localization.h"
#include "engine/interface/text.h"

/// Writing in the font that the player's language has for this kind of text.
class TMPTextLocalization : public engine::Text {
public:
    void UpdateFont() { SetFont(Localization::GetLocalizationFont(fontType)); }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Destroyed() override;

private:
    FontType fontType = FontType::Text;
};

/// Writes a text that code never changes, once. It keeps it when the player chooses another language.
class Translate : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    engine::Ref<engine::Text> text;
    std::string localizationKey;
};

/// Different words for the same occasion.
struct PhrasesList {
    std::vector<std::string> phrasesKeys;

    /// Empty without any keys.
    std::string GetRandomPhrase() const;
    void Describe(engine::Fields& fields);
};
