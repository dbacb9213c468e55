#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "characters/effects/character_effect_data.h"

/// Effects that act on somebody, each of them once.
class EffectDataList {
public:
    using Effect = std::shared_ptr<CharacterEffectData>;

    /// All that may act now, in order.
    void ApplyEffects(CharacterStats& stats, const Inventory* inventory) const;

    void AddEffect(Effect effect);
    void RemoveEffect(Effect effect);
    void ClearEffects() { effects.clear(); }
    /// Magic ones first; otherwise the order stays.
    void Sort();

    std::int32_t NumEffects() const { return static_cast<std::int32_t>(effects.size()); }
    const Effect& GetEffect(std::int32_t index) const { return effects.at(static_cast<std::size_t>(index)); }
    void SetEffect(std::int32_t index, Effect effect) {
        effects.at(static_cast<std::size_t>(index)) = std::move(effect);
    }

    auto begin() const { return effects.begin(); }
    auto end() const { return effects.end(); }

private:
    std::vector<Effect> effects;
};
