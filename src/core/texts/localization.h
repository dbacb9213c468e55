#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "engine/interface/font.h"
#include "events/event.h"

class TMPTextLocalization;

enum class FontType : std::int32_t { Text, Title, TextUnderlay };
enum class GameFont : std::int32_t { Roboto, CyrillicOld, Amarante, RobotoUnderlay };

/// A language that the player can choose.
class LocalizationInfo {
public:
    /// From its element in the document "LocalizationInfo"; throws AssetLoadException without a name.
    explicit LocalizationInfo(const XmlNode& language);

    /// The code, "eng".
    const std::string& Name() const { return name; }
    /// As the player reads it, "English".
    const std::string& UIName() const { return ui_name; }
    GameFont GetFont(FontType font_type) const { return fonts[static_cast<std::size_t>(font_type)]; }

private:
    std::string name, ui_name;
    std::array<GameFont, 3> fonts{};  // by FontType
};

/// Every text that the player reads, by key, and the fonts of his language. Before the languages are loaded
/// all questions are answered with the default, null, false or 0.
namespace Localization {

void Reset();
void Init(std::string_view default_lang);
/// Throws AssetLoadException; then no language counts as loaded.
void LoadLocalizationInfo(const XmlNode& root);
/// Adds the texts of one language, or throws AssetLoadException and adds none of them.
void LoadJson(std::string_view lang, std::string_view json);
bool IsLoaded();

/// The default also when only other languages have this text.
std::string Translate(std::string_view key, std::string_view fallback);
std::string Translate(std::string_view key, std::string_view lang, std::string_view fallback);
/// A missing text shows its key.
inline std::string Translated(std::string_view key) {
    return Translate(key, key);
}
inline std::string Translated(std::string_view key, std::string_view lang) {
    return Translate(key, lang, key);
}
/// The key's text, or the key itself, with the values in place of "{0}", "{1}" and so on.
std::string Format(std::string_view key, std::initializer_list<std::string_view> values);
/// Whether any language has the key.
bool CanTranslate(std::string_view key);
/// Appends all keys that contain `part`, in the order of the texts.
void FindKeys(std::string_view part, std::vector<std::string>& keys);
/// The neighbour in the order of the texts, around the ends; empty for an unknown key.
std::string GetNextID(std::string_view key);
std::string GetPrevID(std::string_view key);

const std::string& Lang();
/// Changes the fonts of all living texts, then runs the event.
void SetLang(std::string_view lang);
GameEvent::Event<>& EventLangChanged();
const std::string& DefaultLang();

int NumLangs();
bool HasLang(std::string_view lang);
const LocalizationInfo* GetLangInfo(std::string_view lang);
const LocalizationInfo* GetLangInfo(int index);
/// The neighbour in the player's list of languages, around the ends.
const LocalizationInfo* GetNextLangInfo(std::string_view lang);
const LocalizationInfo* GetPrevLangInfo(std::string_view lang);
/// No language has a name of its own in a store.
inline const LocalizationInfo* GetLangInfoBySteamName(std::string_view) {
    return nullptr;
}

/// What the device is set to, like "de_DE" or "pt-BR". The start of the program sets it.
inline std::string device_locale;
/// The code for the device's language, or the default language.
std::string GetSystemLang();
const LocalizationInfo* GetSystemLangInfo();

/// Where the fonts are kept. The game's settings set it.
inline engine::Asset<engine::Font> (*get_font_asset)(GameFont font) = nullptr;
/// The current language's font; that of `Roboto` when the language is not loaded.
engine::Asset<engine::Font> GetLocalizationFont(FontType font_type);
void RegisterText(TMPTextLocalization& text);
void UnregisterText(TMPTextLocalization& text);

// Words of the document "LocalizationInfo", in any letter case.
FontType GetFontType(std::string_view text);
GameFont GetGameFont(std::string_view text);

}  // namespace Localization
