#pragma once

#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "rules/damage.h"

/// What kind of blow an attack is and how hard it strikes. Its name is the one that the attack's clip tells,
/// for the hero with "_player" behind it.
class HitInfo {
public:
    void Load(const XmlNode& element);

    const std::string& Name() const { return name; }
    HitComboType HitType() const { return hit_type; }
    ::DamageType DamageType() const { return damage_type; }
    /// Factor on the attacker's damage.
    float DamageModifier() const { return damage_modifier; }
    float PushDistance() const { return push_distance; }
    float BlockedPushDistance() const { return blocked_push_distance; }
    // They only allow the roll; the chances are the attacker's.
    bool CanStun() const { return can_stun; }
    bool CanShieldKnockOut() const { return can_shield_knock_out; }
    float AdditionalStunTime() const { return additional_stun_time; }

private:
    void load_value(const XmlNode& element);

    std::string name;
    HitComboType hit_type = HitComboType::First;
    ::DamageType damage_type = ::DamageType::Physical;
    float damage_modifier = 1;
    float push_distance = 0, blocked_push_distance = 0;  // metres
    bool can_stun = false, can_shield_knock_out = false;
    float additional_stun_time = 0;  // seconds
};

/// The hits of all fighters, from the documents "Hits".
namespace HitsManager {

void Reset();
/// Adds to those of earlier documents.
void Load(const XmlNode& root);

/// Null when no hit has this name; the miss is logged.
const HitInfo* GeHitInfo(std::string_view hit_name);

}  // namespace HitsManager
