#pragma once

#include <cstdint>
#include <string>

#include "core/engine_types.h"
#include "rules/effect_type.h"

enum class TrapType : std::int32_t { None, Poison, DoorPoisonButton };

/// What the data say of a type of trap.
struct TrapSettings {
    TrapType Type = TrapType::None;
    ::EffectType EffectType = ::EffectType::Unknown;
    std::string VFXPath;             // shown when it springs; may be empty
    float InitialDamage = 0;         // at once
    float Damage = 0;                // of each tick afterwards
    float Period = 0, Duration = 0;  // seconds
    float TriggerChance = 0;
};

/// The document "TrapsSettings".
namespace TrapsSettingsManager {

void Reset();
/// Replaces what is there. Throws an AssetLoadException.
void Load(const XmlNode& root);
bool IsLoaded();

/// Null when the data don't have this type.
const TrapSettings* GetSettings(TrapType type);
/// Traps grow with the player.
float GetDamageMultiplier(std::uint64_t player_level);

}  // namespace TrapsSettingsManager
