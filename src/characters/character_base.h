#pragma once

#include <cstdint>

#include "core/assets_manager.h"

/// Whoever fights in a level.
/// Placeholder: it only has its health, and no scene has a fighter.
class CharacterBase : public AssetsBase {
public:
    std::uint64_t HP() const { return current_hp; }
    double HPPercent() const { return hp_percent; }  // 1 for all of it
    bool IsDead() const { return current_hp == 0; }
    virtual void SetHP(std::uint64_t hp) { current_hp = hp; }
    virtual void SetHPPercent(double percent) { hp_percent = percent; }

    /// The experience that its death is worth.
    virtual std::uint64_t KillExperience() const { return 0; }

    Vec3 Position() const { return Object().Position(); }

private:
    std::uint64_t current_hp = 100;
    double hp_percent = 1;
};
