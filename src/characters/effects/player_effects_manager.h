#pragma once

#include <cstdint>
#include <memory>

#include "characters/effects/character_effect_info.h"

class HumanInventory;
class PlayerStats;

enum class OverweightStatus : std::int32_t {
    GoodWeight,
    NormalWeight,
    LowerStamina,
    LowerSpeed,
    NoRun,
    NoMove
};

/// All that acts on the player's numbers: potions, skills, worn items, his load.
/// Placeholder: there are no effects, and his load never matters.
class PlayerEffectsManager {
public:
    PlayerEffectsManager(PlayerStats&, HumanInventory&) {}

    /// Once the stats are loaded: from here on their changes count.
    void Init() {}

    void AddEffect(const std::shared_ptr<CharacterEffectData>&) {}
    /// Those that end with time or with the level.
    void RemoveLevelEffects() {}
    void Clear() {}

    OverweightStatus GetOverweightStatus() const { return OverweightStatus::NormalWeight; }
};
