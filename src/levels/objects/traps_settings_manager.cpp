#include "levels/objects/traps_settings_manager.h"

#include <map>
#include <string_view>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

using namespace XmlExtensions;

namespace TrapsSettingsManager {
namespace {

constexpr std::pair<std::string_view, float TrapSettings::*> kNumbers[] = {
    {"InitialDamage", &TrapSettings::InitialDamage},
    {"Damage", &TrapSettings::Damage},
    {"Period", &TrapSettings::Period},
    {"Duration", &TrapSettings::Duration},
    {"TriggerChance", &TrapSettings::TriggerChance},
};

struct State {
    std::map<TrapType, TrapSettings> traps_settings;
    std::map<std::uint64_t, float> damage_multipliers_by_player_level;
    bool is_loaded = false;
};
State state;

void load_damage_multipliers(const XmlNode* table) {
    if (!table) throw AssetLoadException("TrapsSettingsManager::LoadDamageModifiers: invalid node");
    auto& multipliers = state.damage_multipliers_by_player_level;
    for (const XmlNode& entry : table->children) {
        if (entry.name != "Level") return multipliers.clear();  // also a comment
        multipliers[GetAttributeUlong(entry, "value")] = GetAttributeFloat(entry, "multiplier");
    }
}

void load_trap(const XmlNode& element) {
    if (element.name != "Trap") throw AssetLoadException("TrapsSettingsManager::load_traps: invalid node");
    const auto type = engine::ParseEnum<TrapType>(GetAttributeString(element, "type"));
    const auto effect_type = engine::ParseEnum<EffectType>(GetAttributeString(element, "effect_type"));
    if (!type || !effect_type) return;

    TrapSettings settings{*type, *effect_type, GetAttributeString(element, "vfx_path")};
    for (const XmlNode& value : element.children)
        for (const auto& [name, number] : kNumbers)
            if (value.name == name) settings.*number = GetAttributeFloat(value, "value");
    state.traps_settings.emplace(*type, std::move(settings));  // the first of a type stays
}

}  // namespace

void Reset() {
    state = {};
}

void Load(const XmlNode& root) {
    if (root.name != "TrapsSettings")
        throw AssetLoadException("TrapsSettingsManager::Load: invalid xml root");
    Reset();
    load_damage_multipliers(Find(root, "DamageMultiplierByPlayerLevel", false));
    if (const XmlNode* traps = Find(root, "Traps", false))
        for (const XmlNode& trap : traps->children) load_trap(trap);
    state.is_loaded = true;
}

bool IsLoaded() {
    return state.is_loaded;
}

const TrapSettings* GetSettings(TrapType type) {
    const auto found = state.traps_settings.find(type);
    return state.is_loaded && found != state.traps_settings.end() ? &found->second : nullptr;
}

float GetDamageMultiplier(std::uint64_t player_level) {
    const auto& multipliers = state.damage_multipliers_by_player_level;
    const auto above = multipliers.upper_bound(player_level);
    return state.is_loaded && above != multipliers.begin() ? std::prev(above)->second : 1;
}

}  // namespace TrapsSettingsManager
