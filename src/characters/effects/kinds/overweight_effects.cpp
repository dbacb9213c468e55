/*
 * Gives movement locks their tooltip text and creates their data, which differs by effect type
 * only in wording.
 */
#include "characters/effects/kinds/overweight_effects.h"

#include "characters/effects/effect_lines.h"

namespace {

std::string lock_line(EffectType type) {
    // Whatever isn't NoRun reads as a full lock.
    return EffectLines::Text(type == EffectType::NoRun ? "no_run_effect_line" : "no_move_effect_line");
}

}  // namespace

std::shared_ptr<CharacterEffectData> MovementLockEffectInfo::CreateData(std::int64_t, EffectMagicType magic,
                                                                        CharacterGroup) const {
    // Level and group don't matter, as a lock has no amount.
    return std::make_shared<MovementLockEffectData>(*this, magic);
}

std::string MovementLockEffectInfo::Description() const {
    return lock_line(EffectType());
}

std::string MovementLockEffectData::Description() const {
    return lock_line(EffectType());
}
