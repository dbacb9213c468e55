/*
 * Scales a fighter's speed by its move speed modifier, the same in each movement mode, and keeps
 * its owner.
 */
#include "characters/stats/character_stats.h"

#include "characters/character_base.h"

void CharacterStats::SetOwner(CharacterBase* character) {
    owner = character;
}

float CharacterStats::CalcMoveSpeed(float speed, MovementMode) const {
    return speed * GetFloatParameterValue(CharacterParameterType::MoveSpeedModifier);
}
