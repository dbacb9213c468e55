#pragma once

#include <cstdint>

#include "core/assets/assets_manager.h"
#include "rules/damage.h"

class EffectDataList;

/// Whoever fights in a level.
/// Placeholder: it only has its health, and no scene has a fighter.
class CharacterBase : public AssetsBase {
public:
    std::uint64_t HP() const { return current_hp; }
    double HPPercent() const { return hp_percent; }  // 1 for all of it
    bool IsDead() const { return current_hp == 0; }
    virtual void SetHP(std::uint64_t hp) { current_hp = hp; }
    virtual void SetHPPercent(double percent) { hp_percent = percent; }
    virtual void Heal(std::uint64_t) {}

    /// The defences of whoever is hit: they change the damage before it is taken.
    virtual void AddBeforeHitEffects(CharacterBase* /*from*/, Damage&) {}
    /// What this one's shots do to whom they hit, besides the damage. Empties the list first.
    virtual void GetRangeHitEffects(const Damage&, EffectDataList&) {}
    /// Takes the damage. Nobody may have sent it: `from` is null then.
    virtual void Hit(CharacterBase* /*from*/, const Damage&, const EffectDataList&) {}

    /// The experience that its death is worth.
    virtual std::uint64_t KillExperience() const { return 0; }

    Vec3 Position() const { return Object().Position(); }

private:
    std::uint64_t current_hp = 100;
    double hp_percent = 1;
};
