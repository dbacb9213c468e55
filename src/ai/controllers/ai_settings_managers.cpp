#include "ai/controllers/ai_settings_managers.h"

#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/assets/named_lists.h"
#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "core/texts/xml_extensions.h"

namespace {

using namespace XmlExtensions;

std::string load_name(const XmlNode& element, const std::string& subject) {
    std::string name = GetAttributeString(element, "name");
    if (name.empty()) throw AssetLoadException(subject + " should have name attribute");
    return name;
}

// A missing element keeps the default, an unreadable one gives 0.
void read(const XmlNode& element, std::string_view name, std::uint64_t& value) {
    if (const XmlNode* found = Find(element, name)) value = GetValueUlong(*found);
}
void read(const XmlNode& element, std::string_view name, float& value) {
    if (const XmlNode* found = Find(element, name)) value = GetValueFloat(*found);
}

struct NamedLevelSettings : AILevelSettings {
    const std::string& Name() const { return name; }
    void Load(const XmlNode& element) {
        name = load_name(element, "AILevelSettingsManager::Load: level settings");
        read(element, "BaseHP", base_hp);
        read(element, "BaseDamage", base_damage);
        read(element, "BaseBlock", base_block);
        read(element, "BaseExp", base_exp);
        read(element, "BaseSpeedModifier", base_speed_modifier);
        read(element, "HpToLvl", hp_to_lvl);
        read(element, "DamageToLvl", damage_to_lvl);
        read(element, "BlockToLvl", block_to_lvl);
        read(element, "ExpToLvl", exp_to_lvl);
        read(element, "AnimSpeedToLvl", anim_speed_to_lvl);
        read(element, "MoveSpeedToLvl", move_speed_to_lvl);
        read(element, "RotateSpeedToLvl", rotate_speed_to_lvl);
        read(element, "WeaponDmgAmp", weapon_dmg_amp);
    }
};

struct NamedSignalSettings : CharacterSignalSettings {
    const std::string& Name() const { return name; }
    void Load(const XmlNode& element) {
        name = load_name(element, "AISignalsSettingsManager::Load: signal settings");
        read(element, "FightSoundRadius", fightSoundRadius);
        read(element, "StepRadius", stepRadius);
        read(element, "RunRadius", runRadius);
    }
};

OrderedMap<std::string, NamedLevelSettings> level_settings;
OrderedMap<std::string, NamedSignalSettings> signal_settings;

}  // namespace

void AILevelSettingsManager::Reset() {
    level_settings.Clear();
}

void AILevelSettingsManager::Load(const XmlNode& root) {
    level_settings.Clear();
    LoadNamedLists(root,
                   {"AILevelSettings", "LevelSettings", "AILevelSettingsManager::Load", "ai level settings"},
                   level_settings);
}

const AILevelSettings* AILevelSettingsManager::GetLevelSettings(std::string_view name) {
    const AILevelSettings* settings = level_settings.Find(name);
    if (!settings)
        GameLog::Error("AILevelSettingsManager::GetLevelSettings Can't find character level settings " +
                       std::string(name));
    return settings;
}

void AISignalsSettingsManager::Reset() {
    signal_settings.Clear();
}

void AISignalsSettingsManager::Load(const XmlNode& root) {
    signal_settings.Clear();
    LoadNamedLists(
        root, {"AISignalSettings", "SignalSettings", "AISignalsSettingsManager::Load", "ai signal settings"},
        signal_settings);
}

const CharacterSignalSettings& AISignalsSettingsManager::GetSignalSettings(std::string_view name) {
    if (const CharacterSignalSettings* settings = signal_settings.Find(name)) return *settings;
    GameLog::Error("AISignalsSettingsManager::GetSignalSettings Can't find character signal settings " +
                   std::string(name));
    return CharacterSignalSettings::Default();
}
