/*
 * Ties a fighter's numbers to the figure they belong to.
 */
#include "characters/character_stats.h"

#include "characters/character_base.h"

void CharacterStats::SetOwner(CharacterBase* character) {
    owner = character;
}
