#include "ai/controllers/ai_settings_managers.h"

#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "core/texts/xml_extensions.h"

namespace {

using namespace XmlExtensions;

OrderedMap<std::string, AILevelSettings> level_settings;
OrderedMap<std::string, CharacterSignalSettings> signal_settings;

// A missing element keeps the default, an unreadable one gives 0.
void read(const XmlNode& element, std::string_view name, std::uint64_t& value) {
    if (const XmlNode* found = Find(element, name)) value = GetValueUlong(*found);
}
void read(const XmlNode& element, std::string_view name, float& value) {
    if (const XmlNode* found = Find(element, name)) value = GetValueFloat(*found);
}

void read(const XmlNode& element, AILevelSettings& settings) {
    read(element, "BaseHP", settings.base_hp);
    read(element, "BaseDamage", settings.base_damage);
    read(element, "BaseBlock", settings.base_block);
    read(element, "BaseExp", settings.base_exp);
    read(element, "BaseSpeedModifier", settings.base_speed_modifier);
    read(element, "HpToLvl", settings.hp_to_lvl);
    read(element, "DamageToLvl", settings.damage_to_lvl);
    read(element, "BlockToLvl", settings.block_to_lvl);
    read(element, "ExpToLvl", settings.exp_to_lvl);
    read(element, "AnimSpeedToLvl", settings.anim_speed_to_lvl);
    read(element, "MoveSpeedToLvl", settings.move_speed_to_lvl);
    read(element, "RotateSpeedToLvl", settings.rotate_speed_to_lvl);
    read(element, "WeaponDmgAmp", settings.weapon_dmg_amp);
}

void read(const XmlNode& element, CharacterSignalSettings& settings) {
    read(element, "FightSoundRadius", settings.fightSoundRadius);
    read(element, "StepRadius", settings.stepRadius);
    read(element, "RunRadius", settings.runRadius);
}

/// In what the two documents and their messages differ.
struct Form {
    std::string_view root, entry;
    std::string loader, subject;
};

template <class Settings>
void load_table(const XmlNode& root, const Form& form, OrderedMap<std::string, Settings>& table) {
    table.Clear();
    if (root.name != form.root) throw AssetLoadException(form.loader + ": wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children) {
        if (child.name != form.entry) continue;
        Settings settings;
        settings.name = GetAttributeString(child, "name");
        if (settings.name.empty())
            throw AssetLoadException(form.loader + ": " + form.subject + " should have name attribute");
        read(child, settings);
        if (!table.Add(settings.name, settings))
            throw AssetLoadException(form.loader + ": dublicate ai " + form.subject +
                                     " name = " + settings.name);
    }
}

}  // namespace

void AILevelSettingsManager::Reset() {
    level_settings.Clear();
}

void AILevelSettingsManager::Load(const XmlNode& root) {
    load_table(root, {"AILevelSettings", "LevelSettings", "AILevelSettingsManager::Load", "level settings"},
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
    load_table(root,
               {"AISignalSettings", "SignalSettings", "AISignalsSettingsManager::Load", "signal settings"},
               signal_settings);
}

const CharacterSignalSettings& AISignalsSettingsManager::GetSignalSettings(std::string_view name) {
    if (const CharacterSignalSettings* settings = signal_settings.Find(name)) return *settings;
    GameLog::Error("AISignalsSettingsManager::GetSignalSettings Can't find character signal settings " +
                   std::string(name));
    return CharacterSignalSettings::Default();
}
