#pragma once

#include <vector>

#include "characters/effects/character_effect_info.h"

/// The effects of a potion, a gem, a skill or a card. Placeholder: nobody fills it.
class EffectList {
public:
    int NumEffects() const { return static_cast<int>(effects.size()); }
    const CharacterEffectInfo& GetEffect(int index) const {
        return *effects[static_cast<std::size_t>(index)];
    }

private:
    std::vector<std::unique_ptr<const CharacterEffectInfo>> effects;
};
