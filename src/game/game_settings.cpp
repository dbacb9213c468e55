/*
 * Holds the player's settings, reads them from an XML file and hands them on to sound, language,
 * store and vibration. Init sets up the defaults, loads the file over them and then waits for two
 * events: the first loaded scene, when the volume is applied, and the loaded data, when the
 * language can be checked. Two tables tie the names in the file to fields of Parameters, and
 * reading, saving and copying all run over them. The Apply functions change the current settings
 * but don't write them; that takes a call of Save.
 */
#include "game/game_settings.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "core/data_file.h"
#include "core/file_system.h"
#include "core/game_haptic.h"
#include "core/game_log.h"
#include "core/localization.h"
#include "core/sound_manager.h"
#include "core/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "engine/base/numbers.h"
#include "engine/base/values.h"
#include "game/game_system.h"

namespace GameSettings {
namespace {

constexpr const char* kSettingsPath = "game.cfg";

// One row of a table: the element's name in the file, the field it belongs to and the text for the
// log. A setting with a row is read, saved and copied without further code.
template <class T>
struct Option {
    std::string_view element;
    T Parameters::*value;
    std::string_view log_text;
};
constexpr Option<float> kVolumes[] = {
    {"volume", &Parameters::Volume, "Loading Volume: "},
    {"music_volume", &Parameters::MusicVolume, "Loading Music Volume: "},
    {"sfx_volume", &Parameters::SfxVolume, "Loading SFX Volume: "},
};
// The order matters: SwitchOf finds a row by the number of its PlayerBoolSettingsType, so a new
// row has to stand where its number says.
constexpr Option<bool> kSwitches[] = {
    {"show_item_names", &Parameters::ShowItemNames, "Loading Show Item Names: "},
    {"show_damage", &Parameters::ShowDamage, "Loading Show Damage: "},
    {"vibration_enabled", &Parameters::VibrationEnabled, "Loading Vibration Enabled: "},
    {"improved_shaders_enabled", &Parameters::ImprovedShadersEnabled, "Loading Improved Shaders Enabled: "},
};

struct State {
    bool is_init = false;
    GameEvent::EventConnection scene_loaded_connection, xmls_loaded_connection;
    Parameters parameters_default, parameters_current;
};
State state;

std::string BoolText(bool value) {
    return value ? "True" : "False";
}

// Anything but "true" is false. Case and outer blanks don't matter, so the "True" that BoolText
// writes is read back, while "1" gives false. The unsigned char keeps negative characters away
// from tolower, which isn't defined for them.
bool ReadBool(std::string_view text) {
    return std::ranges::equal(engine::Trimmed(text), std::string_view("true"), {},
                              [](unsigned char c) { return std::tolower(c); });
}

/// Older files were written with the comma of the player's country.
float ReadVolume(std::string text) {
    // "0,75" becomes 0.75, and "1,5" becomes 1.5 and is then cut to 1. Text that is no finite
    // number throws, and Load then gives up the whole file.
    std::ranges::replace(text, ',', '.');
    const auto volume = engine::ParseNumber<float>(engine::Trimmed(text));
    if (!volume || !std::isfinite(*volume)) throw std::invalid_argument("'" + text + "' is no volume");
    return std::clamp(*volume, 0.0f, 1.0f);
}

// Writes straight into the current settings. Options that the file lacks therefore keep the
// defaults that Init put there, and unknown names are ignored.
void ReadOption(const XmlNode& option) {
    Parameters& current = state.parameters_current;
    const std::string text = option.InnerText();
    for (const auto& [element, value, log_text] : kVolumes) {
        if (option.name != element) continue;
        current.*value = ReadVolume(text);
        GameLog::Message(std::string(log_text) + engine::NumberText(current.*value));
    }
    for (const auto& [element, value, log_text] : kSwitches) {
        if (option.name != element) continue;
        current.*value = ReadBool(text);
        GameLog::Message(std::string(log_text) + BoolText(current.*value));
    }
    // Taken over unchecked; OnDataLoaded replaces it later if the game doesn't have this language.
    if (option.name == "lang") {
        current.Lang = text;
        GameLog::Message("Loading Language: " + text);
    }
    if (option.name == "store") {
        current.StoreType = IAP::GetStoreType(text);
        IAP::SetCurrentStoreType(current.StoreType);
    }
}

// Throws when the file can't be opened or parsed; Load turns that into a log entry and the
// defaults.
XmlNode ReadFile() {
    DataFile file;
    if (!file.Open(kSettingsPath, DataFileMode::Read)) throw std::runtime_error("it can't be opened");
    const auto bytes = file.GetBytes();
    engine::XmlError error;
    auto root = engine::ParseXml(std::string(bytes.begin(), bytes.end()), error);
    if (!root) throw std::runtime_error(error.text);
    return *std::move(root);
}

void Load() {
    // Without a file the defaults apply, and none is written here.
    if (!FileSystem::IsFile(kSettingsPath)) return ApplyDefaults();
    try {
        const XmlNode root = ReadFile();
        if (root.name != "config") throw std::runtime_error("wrong config data");
        for (const XmlNode& option : root.children) ReadOption(option);
    } catch (const std::exception& error) {
        GameLog::Message(std::string("GameSettings::load: Can't load settings config: ") + error.what());
        // Some options may already have been read when a later one throws; the defaults overwrite
        // these too, so no half-read mixture stays.
        return ApplyDefaults();
    }
    // Writing back at once brings the file into today's form: commas in volumes become points, and
    // missing options are added.
    Save();
}

void ApplyAudio(const Parameters& parameters) {
    state.parameters_current.CopyAudio(parameters);
    SoundManager::SetVolume(parameters.Volume);
}

// A language that the game doesn't have is refused with a log entry, and the current one stays.
void ApplyLang(const std::string& lang) {
    if (!Localization::HasLang(lang)) {
        GameLog::Error("GameSettings::ApplyLang: can't set \"" + lang + "\" lang");
        return;
    }
    state.parameters_current.Lang = lang;
    if (Localization::Lang() != lang) Localization::SetLang(lang);
}

// Load doesn't pass a volume from the file to SoundManager; that happens here. Disconnecting first
// makes it a matter of the first scene alone.
void OnFirstSceneLoaded() {
    state.scene_loaded_connection.Disconnect();
    ApplyAudio(state.parameters_current);
}

void OnDataLoaded() {
    state.xmls_loaded_connection.Disconnect();
    // The device may speak a language that the game doesn't.
    std::string& lang = state.parameters_current.Lang;
    // Tries the saved language, then that of the system, then the game's default and at last the
    // first in the list. As lang refers to the current settings, the choice is kept there.
    if (!Localization::HasLang(lang)) lang = state.parameters_default.Lang;
    if (!Localization::HasLang(lang)) lang = Localization::DefaultLang();
    if (!Localization::HasLang(lang) && Localization::NumLangs() > 0)
        lang = Localization::GetLangInfo(0)->Name();
    Localization::SetLang(lang);
}

/// Null for an unknown switch.
bool Parameters::*SwitchOf(PlayerBoolSettingsType type) {
    // Type 1 gives row 0, ShowItemNames. Type 0 wraps round to the largest size_t and so fails the
    // check below like any number that is too high.
    const auto index = static_cast<std::size_t>(type) - 1;  // in the order of the table
    return index < std::size(kSwitches) ? kSwitches[index].value : nullptr;
}

}  // namespace

// An unknown type reads as false, and setting one does nothing.
bool Parameters::GetBoolSettingsValue(PlayerBoolSettingsType type) const {
    const auto value = SwitchOf(type);
    return value && this->*value;
}
void Parameters::SetBoolSettingsValue(PlayerBoolSettingsType type, bool on) {
    if (const auto value = SwitchOf(type)) this->*value = on;
}
// Volume is the one number that can be reached this way; other types read as 0 and are ignored
// when set.
float Parameters::GetFloatSettingsValue(PlayerFloatSettingsType type) const {
    return type == PlayerFloatSettingsType::Volume ? Volume : 0;
}
void Parameters::SetFloatSettingsValue(PlayerFloatSettingsType type, float value) {
    if (type == PlayerFloatSettingsType::Volume) Volume = value;
}
void Parameters::CopyAudio(const Parameters& other) {
    for (const auto& volume : kVolumes) this->*volume.value = other.*volume.value;
}
void Parameters::CopyBools(const Parameters& other) {
    for (const auto& option : kSwitches) this->*option.value = other.*option.value;
}

// Also clears is_init, so that Init can run again.
void Reset() {
    state = {};
}

void Init() {
    if (state.is_init) return;
    GameLog::Message("\n----Loading Settings----");
    GameLog::Message("System Language: " + Localization::device_locale);
    state.parameters_default.Lang = Localization::GetSystemLang();
    // The defaults have to be complete before Load, which builds on them and falls back to them.
    state.parameters_current = state.parameters_default;
    Load();
    // GameHaptic has its own copy of this switch, which must be set whenever the setting changes;
    // Apply does the same.
    GameHaptic::is_vibration_enabled = state.parameters_current.VibrationEnabled;
    state.scene_loaded_connection = GameSystem::EventSceneLoaded().Connect(OnFirstSceneLoaded);
    state.xmls_loaded_connection = GameSystem::EventDataLoaded().Connect(OnDataLoaded);
    state.is_init = true;
}

bool IsInit() {
    return state.is_init;
}
const Parameters& ParametersCurrent() {
    return state.parameters_current;
}
const Parameters& ParametersDefault() {
    return state.parameters_default;
}

void Apply(const Parameters& parameters) {
    ApplyLang(parameters.Lang);
    ApplyAudio(parameters);
    ApplyStore(parameters);
    state.parameters_current.CopyBools(parameters);
    GameHaptic::is_vibration_enabled = parameters.VibrationEnabled;
}

void ApplyStore(const Parameters& parameters) {
    state.parameters_current.StoreType = parameters.StoreType;
    IAP::SetCurrentStoreType(parameters.StoreType);
}

// The assignment comes first because Apply may refuse the language, for instance before the
// languages are known. This way the default language stands in the current settings all the same.
void ApplyDefaults() {
    state.parameters_current = state.parameters_default;
    Apply(state.parameters_default);
}

void ApplyDefaultLang() {
    ApplyLang(state.parameters_default.Lang);
}

void Save() {
    const Parameters& current = state.parameters_current;
    XmlNode root;
    root.name = "config";
    const auto add = [&](std::string_view name, std::string text) {
        // The text goes into a child named "#text", since in this tree the content of an element
        // is a node of its own.
        XmlNode& value = XmlExtensions::AppendChild(root, name)->children.emplace_back();
        value.name = "#text";
        value.value = std::move(text);
    };
    for (const auto& volume : kVolumes) add(volume.element, engine::NumberText(current.*volume.value));
    add("lang", current.Lang);
    for (const auto& option : kSwitches) add(option.element, BoolText(current.*option.value));
    // An unknown store is left out, so the next Load keeps the default for it.
    if (current.StoreType != IAP::StoreType::Unknown)
        add("store", std::string(engine::EnumText(current.StoreType)));

    const std::string text = engine::WriteXml(root);
    DataFile file;
    if (file.Open(kSettingsPath, DataFileMode::Write)) {
        // Replaces just the stream part of the file object; whatever DataFile adds to it stays as
        // Open left it.
        static_cast<DataStream&>(file) = DataStream({text.begin(), text.end()});
        if (file.Save()) return;
    }
    GameLog::Error("GameSettings::save: can't save game settings: the file can't be written");
}

bool NeedShowItemNames() {
    return state.parameters_current.ShowItemNames;
}
bool IsVibrationEnabled() {
    return state.parameters_current.VibrationEnabled;
}

}  // namespace GameSettings
