/*
 * Sums, scales, saves and loads the bonuses by walking one table of member pointers, so that
 * saving and loading agree on the order.
 */
#include "characters/combat/after_success_block_effect.h"

#include <algorithm>

#include "core/save/binary_unit.h"

namespace {

using Effect = AfterSuccessBlockEffect;

/// In the order in which they are saved.
constexpr float Effect::*kValues[] = {
    &Effect::FirstAttackAdditionalDamage, &Effect::SecondAttackAdditionalDamage,
    &Effect::ThirdAttackAdditionalDamage, &Effect::FirstAttackAdditionalCritChance};

}  // namespace

void AfterSuccessBlockEffect::AddEffect(const AfterSuccessBlockEffect& other) {
    for (const auto value : kValues) this->*value += other.*value;
}

void AfterSuccessBlockEffect::Multiply(float factor) {
    for (const auto value : kValues) this->*value *= factor;
}

void AfterSuccessBlockEffect::Save(BinaryUnit& unit) const {
    for (const auto value : kValues) unit.Stream().WriteFloat(this->*value);
}

bool AfterSuccessBlockEffect::Load(BinaryUnit& unit) {
    // Stops at the first read that fails: the fields before it already have their new values, and
    // those after it keep the old ones.
    return std::ranges::all_of(kValues, [&](auto value) { return unit.Stream().ReadFloat(this->*value); });
}
