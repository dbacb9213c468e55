/*
 * Keeps shared effects in the order they came and compares them by pointer: the same object is
 * held once, while two effects with equal values both stay.
 */
#include "characters/effects/effect_data_list.h"

#include <algorithm>

void EffectDataList::ApplyEffects(CharacterStats& stats, const Inventory* inventory) const {
    // CanApply is asked just before each effect acts, so it sees what earlier ones changed.
    for (const Effect& effect : effects)
        if (effect->CanApply(stats, inventory)) effect->ApplyEffect(stats, inventory);
}

void EffectDataList::AddEffect(Effect effect) {
    if (std::ranges::find(effects, effect) == effects.end()) effects.push_back(std::move(effect));
}

void EffectDataList::RemoveEffect(Effect effect) {
    std::erase(effects, effect);
}

void EffectDataList::Sort() {
    std::ranges::stable_partition(effects, [](const Effect& effect) {
        return effect->MagicType() == CharacterEffectInfo::EffectMagicType::Magic;
    });
}
