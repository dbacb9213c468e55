/*
 * Keeps the default and the current settings and moves them between the settings file, the
 * settings window and the parts of the game they act on. `Init` starts from the defaults, lays the
 * file over them and then waits for two events: the first scene, to set the volume, and the loaded
 * data, to settle the language. Later changes come through the `Apply` functions, which change the
 * current settings and their effects but leave the file to `Save`.
 */
#include "save/game_settings.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "core/files/data_file.h"
#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/screen/game_haptic.h"
#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "rules/game_state.h"

namespace GameSettings {
namespace {

constexpr const char* kSettingsPath = "game.cfg";

template <class T>
struct Option {
    // A row ties an element's name in the file to a member of `Parameters`. Reading, writing and
    // copying all loop over these tables, so a new volume or switch needs its row here to take
    // part.
    std::string_view element;
    T Parameters::*value;
    std::string_view log_text;
};
constexpr Option<float> kVolumes[] = {
    {"volume", &Parameters::Volume, "Loading Volume: "},
    {"music_volume", &Parameters::MusicVolume, "Loading Music Volume: "},
    {"sfx_volume", &Parameters::SfxVolume, "Loading SFX Volume: "},
};
// The rows must keep the order of `PlayerBoolSettingsType`, because `switch_of` turns its value
// into an index here.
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
// Lies outside `State`, so `Reset` leaves this event and its listeners alone.
GameEvent::EventInvoker<IAP::StoreType> event_store_chosen;

std::string bool_text(bool value) {
    return value ? "True" : "False";
}

/// Older files were written with the comma of the player's country.
float read_volume(std::string text) {
    // "0,7" becomes "0.7" and is read as 0.7, while "1.5" is clamped to 1. Text that is no finite
    // number throws, which makes `load` drop the whole file for the defaults.
    std::ranges::replace(text, ',', '.');
    const auto volume = NumberForms::ParseFloat<float>(text);
    if (!volume || !std::isfinite(*volume)) throw std::invalid_argument("'" + text + "' is no volume");
    return std::clamp(*volume, 0.0f, 1.0f);
}

// Takes one element of the file into the current settings. An unknown name matches nothing and is
// ignored.
void read_option(const XmlNode& option) {
    Parameters& current = state.parameters_current;
    const std::string text = option.InnerText();
    for (const auto& [element, value, log_text] : kVolumes) {
        if (option.name != element) continue;
        current.*value = read_volume(text);
        GameLog::Message(std::string(log_text) + NumberForms::FloatText(current.*value));
    }
    for (const auto& [element, value, log_text] : kSwitches) {
        if (option.name != element) continue;
        // A switch with unreadable text becomes false, whatever its default is.
        current.*value = NumberForms::ParseBool(text).value_or(false);
        GameLog::Message(std::string(log_text) + bool_text(current.*value));
    }
    if (option.name == "lang") {
        // Taken unchecked, since the languages may not be loaded yet; `on_data_loaded` replaces
        // one that the game lacks.
        current.Lang = text;
        GameLog::Message("Loading Language: " + text);
    }
    if (option.name == "store") {
        current.StoreType = IAP::GetStoreType(text);
        // This runs during `Init`, so a listener has to connect before that to hear of the store
        // in the file.
        event_store_chosen.Run(current.StoreType);
    }
}

// Reports each failure as an exception, which `load` catches and logs.
XmlNode read_file() {
    DataFile file;
    if (!file.Open(kSettingsPath, DataFileMode::Read)) throw std::runtime_error("it can't be opened");
    const auto bytes = file.GetBytes();
    engine::XmlError error;
    auto root = engine::ParseXml(std::string(bytes.begin(), bytes.end()), error);
    if (!root) throw std::runtime_error(error.text);
    return *std::move(root);
}

void load() {
    // Without a file the defaults are applied, but nothing is written yet.
    if (!FileSystem::IsFile(kSettingsPath)) return ApplyDefaults();
    try {
        const XmlNode root = read_file();
        if (root.name != "config") throw std::runtime_error("wrong config data");
        for (const XmlNode& option : root.children) read_option(option);
    } catch (const std::exception& error) {
        GameLog::Message(std::string("GameSettings::load: Can't load settings config: ") + error.what());
        // Options read before the error are overwritten too, so the settings are never half from
        // the file. The damaged file itself stays until the next `Save`.
        return ApplyDefaults();
    }
    // Brings the file up to date at once: clamped volumes and options that it lacked are now
    // written out.
    Save();
}

void apply_audio(const Parameters& parameters) {
    state.parameters_current.CopyAudio(parameters);
    // Only the main volume is handed on here; the other two are just stored.
    SoundManager::SetVolume(parameters.Volume);
}

void apply_lang(const std::string& lang) {
    if (Localization::NumLangs() == 0) return;  // a first start; `on_data_loaded` chooses it
    // A language that the game lacks is logged and the current one stays.
    if (!Localization::HasLang(lang)) {
        GameLog::Error("GameSettings::ApplyLang: can't set \"" + lang + "\" lang");
        return;
    }
    state.parameters_current.Lang = lang;
    if (Localization::Lang() != lang) Localization::SetLang(lang);
}

void on_first_scene_loaded() {
    // Disconnects first, so that this runs for one scene only.
    state.scene_loaded_connection.Disconnect();
    apply_audio(state.parameters_current);
}

void on_data_loaded() {
    state.xmls_loaded_connection.Disconnect();
    // The device may speak a language that the game doesn't.
    std::string& lang = state.parameters_current.Lang;
    // `lang` refers to the current settings, so each replacement is stored there. The order is the
    // chosen language, the device's, the game's default and at last the first one in the list.
    if (!Localization::HasLang(lang)) lang = state.parameters_default.Lang;
    if (!Localization::HasLang(lang)) lang = Localization::DefaultLang();
    if (!Localization::HasLang(lang) && Localization::NumLangs() > 0)
        lang = Localization::GetLangInfo(0)->Name();
    Localization::SetLang(lang);
}

/// Null for an unknown switch.
bool Parameters::*switch_of(PlayerBoolSettingsType type) {
    // `ShowItemNames` is 1 and gives row 0. `Unknown` is 0, and 0 - 1 wraps round to the largest
    // `size_t`, which the check below turns into null.
    const auto index = static_cast<std::size_t>(type) - 1;  // in the order of the table
    return index < std::size(kSwitches) ? kSwitches[index].value : nullptr;
}

}  // namespace

bool Parameters::GetBoolSettingsValue(PlayerBoolSettingsType type) const {
    const auto value = switch_of(type);
    return value && this->*value;
}
void Parameters::SetBoolSettingsValue(PlayerBoolSettingsType type, bool on) {
    if (const auto value = switch_of(type)) this->*value = on;
}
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

void Reset() {
    // Also clears `is_init`, so `Init` can run again.
    state = {};
}

void Init() {
    if (state.is_init) return;
    GameLog::Message("\n----Loading Settings----");
    GameLog::Message("System Language: " + Localization::device_locale);
    state.parameters_default.Lang = Localization::GetSystemLang();
    // The current settings begin as a copy, so an option missing from the file keeps its default.
    // Both must be set before `load`, which may fall back on the defaults.
    state.parameters_current = state.parameters_default;
    load();
    GameHaptic::is_vibration_enabled = state.parameters_current.VibrationEnabled;
    state.scene_loaded_connection = GameState::EventSceneLoaded().Connect(on_first_scene_loaded);
    state.xmls_loaded_connection = GameState::EventDataLoaded().Connect(on_data_loaded);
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
    apply_lang(parameters.Lang);
    apply_audio(parameters);
    ApplyStore(parameters);
    state.parameters_current.CopyBools(parameters);
    GameHaptic::is_vibration_enabled = parameters.VibrationEnabled;
}

void ApplyStore(const Parameters& parameters) {
    state.parameters_current.StoreType = parameters.StoreType;
    event_store_chosen.Run(parameters.StoreType);
}

void ApplyDefaults() {
    // Copied as a whole first, because `apply_lang` changes nothing before the languages are
    // loaded. `Apply` then brings the values to sound, vibration and the listeners of the store.
    state.parameters_current = state.parameters_default;
    Apply(state.parameters_default);
}

void ApplyDefaultLang() {
    apply_lang(state.parameters_default.Lang);
}

void Save() {
    const Parameters& current = state.parameters_current;
    XmlNode root;
    root.name = "config";
    const auto add = [&](std::string_view name, std::string text) {
        // The value goes into a "#text" child, the text that `InnerText` collects when the file is
        // read.
        XmlNode& value = XmlExtensions::AppendChild(root, name)->children.emplace_back();
        value.name = "#text";
        value.value = std::move(text);
    };
    for (const auto& volume : kVolumes) add(volume.element, NumberForms::FloatText(current.*volume.value));
    add("lang", current.Lang);
    for (const auto& option : kSwitches) add(option.element, bool_text(current.*option.value));
    // An unchosen store is left out, so the next start finds no such element and keeps `Unknown`.
    if (current.StoreType != IAP::StoreType::Unknown)
        add("store", std::string(engine::EnumText(current.StoreType)));

    const std::string text = engine::WriteXml(root);
    DataFile file;
    if (file.Open(kSettingsPath, DataFileMode::Write)) {
        // The cast assigns only the stream part, so what `Open` set in the file object itself is
        // kept.
        static_cast<DataStream&>(file) = DataStream({text.begin(), text.end()});
        // Failing to open and failing to save both end at the message below.
        if (file.Save()) return;
    }
    GameLog::Error("GameSettings::save: can't save game settings: the file can't be written");
}

GameEvent::Event<IAP::StoreType>& EventStoreChosen() {
    return event_store_chosen;
}

bool NeedShowItemNames() {
    return state.parameters_current.ShowItemNames;
}
bool IsVibrationEnabled() {
    return state.parameters_current.VibrationEnabled;
}

}  // namespace GameSettings
