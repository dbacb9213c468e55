#pragma once

#include <cstdint>

#include "core/engine_types.h"

enum class HitComboType : std::int32_t {
    First,
    Second,
    Third,
    Power,
    Effect,  // of an effect, a trap or a hazard
    Range,
    Sector,
    Area,
};
enum class DamageType : std::int32_t { Physical, Poison };

/// Who fights for whom, as bits.
enum class CharacterGroup : std::int32_t { Unknown, Player, Enemy };

/// One hit on its way: the attacker fills it, the target's defences change it, and then it is taken.
struct Damage {
    std::uint64_t damage = 0;  // health that it takes
    Vec3 fromPosition{0, 0, 0};
    HitComboType hitComboType = HitComboType::First;
    DamageType damageType = DamageType::Physical;
    float pushDistance = 0, blockedPushDistance = 0;  // metres
    bool CanStun = false;
    bool IsCrit = false;
    bool HitCanShieldKnockOut = false;
    bool IsShieldKnockOut = false;
    bool IsDodge = false;
    bool IsHitBlocked = false;
    bool IsBlockIgnored = false;
    bool IsSimpleHit = false;                                     // begins no battle and alarms nobody
    float StunTime = 0;                                           // seconds
    ::CharacterGroup CharacterGroup = ::CharacterGroup::Unknown;  // the attacker's

    Damage() = default;
    /// Of an effect, a trap or a hazard.
    Damage(DamageType type, std::uint64_t amount, ::CharacterGroup group)
        : damage(amount), hitComboType(HitComboType::Effect), damageType(type), CharacterGroup(group) {}

    /// It covers ground: nobody dodges it, it draws no blood, and no weapon lengthens it.
    bool IsSweeping() const {
        return hitComboType == HitComboType::Sector || hitComboType == HitComboType::Area;
    }
};
