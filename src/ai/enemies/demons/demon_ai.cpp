/*
 * Sets a demon up on top of the ground beast: a battle stance that is given rotateBone, and an
 * arrival from above that works on demonRenderer.
 */
#include "ai/enemies/demons/demon_ai.h"

#include "ai/enemies/beast_states.h"
#include "ai/enemies/demons/demon_start_hidden_state.h"
#include "engine/drawing/shape.h"
#include "engine/templates/fields.h"

void DemonAI::Describe(engine::Fields& fields) {
    GroundBeastAI::Describe(fields);
    fields("demonRenderer", demonRenderer);
    fields("moveAnimationMultiplier", moveAnimationMultiplier);
}

void DemonAI::Created() {
    GroundBeastAI::Created();
    addState<BeastBattleState>(*this, rotateBone);
    addState<DemonStartHiddenState>(*this, demonRenderer);
}
