/*
 * Holds the languages and the texts of all of them in one state and answers for the current
 * language. Init names that language, LoadLocalizationInfo fills the list and sets is_loaded,
 * without which Translate gives only fallbacks, and LoadJson adds one language's texts to the
 * items that all languages share by key. SetLang changes the language, then has the registered
 * texts renew their fonts and tells the listeners. The constructor at the end reads one language
 * and its fonts from XML.
 */
#include "core/texts/localization.h"

#include <algorithm>
#include <deque>
#include <map>
#include <optional>
#include <stdexcept>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "core/texts/json_reader.h"
#include "core/texts/localized_text.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/values.h"

namespace Localization {
namespace {

/// One text in all languages.
class LocalizationItem {
public:
    void SetData(const std::string& id, std::string_view lang, std::string text) {
        // The newer text wins; the double is only logged.
        const auto [place, is_new] = data.insert_or_assign(std::string(lang), std::move(text));
        if (!is_new)
            GameLog::Warning("LocalizationItem::SetData: dublicate language item " + place->first + " for " +
                             id + '.');
    }
    // The fallback is for a missing language only: a text that is there but empty comes back
    // empty.
    std::string GetData(std::string_view lang, std::string_view fallback) const {
        const auto text = data.find(lang);
        return text == data.end() ? std::string(fallback) : text->second;
    }

private:
    // With less<> a string_view can be looked up without building a string.
    std::map<std::string, std::string, std::less<>> data;  // by language
};

struct State {
    bool is_loaded = false;
    std::string lang = "eng", default_language = "eng";
    // The entry of lang in langs; null while it hasn't been looked up or isn't there.
    const LocalizationInfo* lang_info = nullptr;
    OrderedMap<std::string, LocalizationItem> items;
    // A deque, since GetLangInfo hands out pointers to the entries: adding or removing at the end
    // leaves the others in place, which a vector wouldn't promise.
    std::deque<LocalizationInfo> langs;
    GameEvent::EventInvoker<> lang_changed;
    // Not owned. A text must be unregistered before it dies, as SetLang calls each of them.
    std::vector<TMPTextLocalization*> registered_texts;
};
// In an optional, so that Reset can destroy and rebuild it without an assignment.
std::optional<State> state{std::in_place};

struct SystemLang {
    std::string_view system, lang;
};
constexpr SystemLang kSystemLangs[] = {{"en", "eng"}, {"de", "deu"}, {"es", "esp"}, {"fr", "fra"},
                                       {"it", "ita"}, {"pl", "pol"}, {"ru", "rus"}};
// Tried after the two letters have found nothing, and compared with language and region together.
constexpr SystemLang kAdditionalSystemLangs[] = {{"pt-BR", "bra"}};

/// The entry `step` places further, around the ends; null when none fits.
template <class Entries, class Fits>
auto* neighbour(Entries& entries, int step, Fits fits) {
    const auto found = std::ranges::find_if(entries, fits);
    // Gives the null the type of the other return, as auto* needs one type for both.
    if (found == entries.end()) return decltype(&*found)(nullptr);
    const auto size = static_cast<std::ptrdiff_t>(entries.size());
    // Adding size keeps a step of -1 from going below 0: from place 0 of 5 entries it leads to (0
    // - 1 + 5) % 5 = 4, the last one. Step 0 gives the entry itself.
    return &*(entries.begin() + (found - entries.begin() + step + size) % size);
}

const LocalizationInfo* neighbour_lang(std::string_view lang, int step) {
    if (!state->is_loaded) return nullptr;
    return neighbour(state->langs, step, [&](const auto& info) { return info.Name() == lang; });
}

std::string neighbour_key(std::string_view key, int step) {
    if (!state->is_loaded || key.empty()) return {};
    const auto* item = neighbour(state->items, step, [&](const auto& entry) { return entry.first == key; });
    return item ? item->first : std::string();
}

}  // namespace

// Ends all that was handed out from the state, such as the results of Lang and GetLangInfo, and
// forgets registered texts and listeners.
void Reset() {
    state.emplace();
    device_locale.clear();
    get_font_asset = nullptr;
}

void Init(std::string_view default_lang) {
    state->lang = state->default_language = default_lang;
    // The languages may not be loaded yet; GetLocalizationFont looks the entry up when it is
    // needed.
    state->lang_info = nullptr;
}

void LoadLocalizationInfo(const XmlNode& root) {
    for (const XmlNode& language : root.children) {
        try {
            state->langs.emplace_back(language);
        } catch (AssetLoadException& error) {
            error.AddMessage("Localization::LoadLocalizationInfo: can't load localization info");
            throw;
        }
        const std::string name = state->langs.back().Name();
        // The new entry counts itself, so 1 means that its name is new. A double is taken out
        // again before the throw, which keeps names unique for the search by name.
        if (std::ranges::count(state->langs, name, &LocalizationInfo::Name) == 1) continue;
        state->langs.pop_back();
        throw AssetLoadException("Localization::LoadLocalizationInfo: dublicate localization info: " + name);
    }
    // Reached only when each language was read; after a throw the flag keeps its old value.
    state->is_loaded = true;
}

void LoadJson(std::string_view lang, std::string_view json) {
    // Parsed apart from the items first, so a broken file adds nothing to them. A key twice in one
    // file is an error, while the same key in two files of one language only draws SetData's
    // warning.
    JsonReader::Dictionary texts;
    try {
        JsonReader::Parse(json, texts);
    } catch (const std::invalid_argument& error) {
        throw AssetLoadException(error.what());
    }
    for (auto& [key, text] : texts) state->items[key].SetData(key, lang, std::move(text));
}

bool IsLoaded() {
    return state->is_loaded;
}

std::string Translate(std::string_view key, std::string_view fallback) {
    return Translate(key, state->lang, fallback);
}

std::string Translate(std::string_view key, std::string_view lang, std::string_view fallback) {
    // Nothing loaded, an empty key and an unknown key all end at the fallback.
    const LocalizationItem* item = state->is_loaded && !key.empty() ? state->items.Find(key) : nullptr;
    return item ? item->GetData(lang, fallback) : std::string(fallback);
}

std::string Format(std::string_view key, std::initializer_list<std::string_view> values) {
    const std::string text = Translated(key);
    std::string filled;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A place is a brace, one character and a brace, so "{10}" is none. "Level {0} of {1}"
        // with 3 and 9 becomes "Level 3 of 9".
        const bool is_place = text[i] == '{' && i + 2 < text.size() && text[i + 2] == '}';
        // values.size() stands for "no place". A character below '0' wraps around to a huge number
        // and '{x}' gives 72, so with fewer values both stay in the text as they are.
        const std::size_t number = is_place ? static_cast<std::size_t>(text[i + 1] - '0') : values.size();
        if (number >= values.size()) {
            filled += text[i];
            continue;
        }
        // Goes to the result and isn't searched again, so braces inside a value stay.
        filled += values.begin()[number];
        i += 2;
    }
    return filled;
}

bool CanTranslate(std::string_view key) {
    return state->is_loaded && !key.empty() && state->items.Find(key);
}

// Adds to what the vector already holds; an empty part fits every key.
void FindKeys(std::string_view part, std::vector<std::string>& keys) {
    for (const auto& [key, item] : state->items)
        if (key.find(part) != std::string::npos) keys.push_back(key);
}

std::string GetNextID(std::string_view key) {
    return neighbour_key(key, 1);
}

std::string GetPrevID(std::string_view key) {
    return neighbour_key(key, -1);
}

const std::string& Lang() {
    return state->lang;
}

void SetLang(std::string_view lang) {
    // Language and info change before anyone is told, so fonts and listeners already meet the new
    // ones. An unknown language is taken as well; its info is null, and fonts fall back to Roboto.
    state->lang = lang;
    state->lang_info = GetLangInfo(lang);
    // UpdateFont must not register or unregister a text, as this loop is walking the list.
    for (TMPTextLocalization* text : state->registered_texts) text->UpdateFont();
    state->lang_changed.Run();
}

GameEvent::Event<>& EventLangChanged() {
    return state->lang_changed;
}

const std::string& DefaultLang() {
    return state->default_language;
}

int NumLangs() {
    return state->is_loaded ? static_cast<int>(state->langs.size()) : 0;
}

bool HasLang(std::string_view lang) {
    return GetLangInfo(lang) != nullptr;
}

const LocalizationInfo* GetLangInfo(std::string_view lang) {
    // Step 0 is the language itself.
    return neighbour_lang(lang, 0);
}

const LocalizationInfo* GetLangInfo(int index) {
    return index >= 0 && index < NumLangs() ? &state->langs[static_cast<std::size_t>(index)] : nullptr;
}

const LocalizationInfo* GetNextLangInfo(std::string_view lang) {
    return neighbour_lang(lang, 1);
}

const LocalizationInfo* GetPrevLangInfo(std::string_view lang) {
    return neighbour_lang(lang, -1);
}

std::string GetSystemLang() {
    const std::string_view locale = device_locale;
    // "de_AT" and "de_DE" both give "deu": for these languages the region doesn't matter.
    const auto by_language = std::ranges::find(kSystemLangs, locale.substr(0, 2), &SystemLang::system);
    if (by_language != std::end(kSystemLangs)) return std::string(by_language->lang);
    std::string culture(locale.substr(0, 5));  // without an encoding behind it
    // "pt_BR.UTF-8" has become "pt_BR" and now "pt-BR", which gives "bra"; "pt_PT" finds nothing
    // and ends at the default language.
    std::ranges::replace(culture, '_', '-');
    const auto by_culture =
        std::ranges::find(kAdditionalSystemLangs, std::string_view(culture), &SystemLang::system);
    if (by_culture != std::end(kAdditionalSystemLangs)) return std::string(by_culture->lang);
    return state->default_language;
}

const LocalizationInfo* GetSystemLangInfo() {
    // Null when the system's language isn't among the loaded ones; the default doesn't step in for
    // it here.
    return GetLangInfo(GetSystemLang());
}

engine::Asset<engine::Font> GetLocalizationFont(FontType font_type) {
    // While it is null the search is repeated at each call, so a font asked for before loading
    // doesn't settle the matter.
    if (!state->lang_info) state->lang_info = GetLangInfo(state->lang);
    if (!get_font_asset) return nullptr;
    return get_font_asset(state->lang_info ? state->lang_info->GetFont(font_type) : GameFont::Roboto);
}

void RegisterText(TMPTextLocalization& text) {
    state->registered_texts.push_back(&text);
}

// Takes out one entry; a text that isn't registered is ignored.
void UnregisterText(TMPTextLocalization& text) {
    const auto found = std::ranges::find(state->registered_texts, &text);
    if (found != state->registered_texts.end()) state->registered_texts.erase(found);
}

FontType GetFontType(std::string_view text) {
    // An unknown word costs a warning, not the loading of the language.
    if (const auto found = Words::ParseAnyCase<FontType>(text)) return *found;
    GameLog::Warning("Localization::GetFontType: unknown font type " + std::string(text));
    return FontType::Text;
}

GameFont GetGameFont(std::string_view text) {
    if (const auto found = Words::ParseAnyCase<GameFont>(text)) return *found;
    GameLog::Warning("Localization::GetGameFont: unknown game font " + std::string(text));
    return GameFont::Roboto;
}

}  // namespace Localization

LocalizationInfo::LocalizationInfo(const XmlNode& language) {
    name = XmlExtensions::GetAttributeString(language, "name");
    // The name is what all searches go by, so a language without one is refused.
    if (name.empty()) throw AssetLoadException("LocalizationInfo::Load: null language name");
    ui_name = XmlExtensions::GetAttributeString(language, "uiName");
    for (const XmlNode& font : language.children) {
        const FontType type = Localization::GetFontType(XmlExtensions::GetAttributeString(font, "type"));
        // The last font of a type wins. An unknown type has become Text by now and sets that one.
        fonts[static_cast<std::size_t>(type)] =
            Localization::GetGameFont(XmlExtensions::GetAttributeString(font, "gameFont"));
    }
}
