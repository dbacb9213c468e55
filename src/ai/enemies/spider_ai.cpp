/*
 * Sets up a spider's states and tunable values, and says how its two special attacks move it. The
 * battle state picks one of the two by number, while getAttackMove is asked by the name of the
 * hit.
 */
#include "ai/enemies/spider_ai.h"

#include "ai/enemies/beast_states.h"
#include "characters/states/action_states.h"
#include "characters/states/start_hidden_state.h"
#include "core/math/game_random.h"
#include "engine/templates/fields.h"

namespace {

constexpr std::string_view kJumpBack = "spider_stun", kSpring = "spider_power";

// Rand leaves out its upper bound, so a power attack is number 3 or 4.
class SpiderBattleState : public TurnAndAttackState {
public:
    using TurnAndAttackState::TurnAndAttackState;

    /// The spring or the jump back.
    void PowerAttack() override { order_attack(GameRandom::Rand(3, 5, GameRandom::Main)); }
};

}  // namespace

void SpiderAI::Describe(engine::Fields& fields) {
    GroundBeastAI::Describe(fields);
    fields("moveAnimationMultiplier", moveAnimationMultiplier);
    fields("rotationAnimationMultiplier", rotationAnimationMultiplier);
    fields("jumpBack", jumpBack);
    fields("spring", spring);
}

void SpiderAI::Created() {
    GroundBeastAI::Created();
    addState<SpiderBattleState>(*this);
    addState<StartHiddenState>(*this, true);
    addState<CallMinionsState>(*this, kActionsLayer);
}

// Any other name, such as that of a plain bite, gets an empty move.
AttackMove SpiderAI::getAttackMove(std::string_view hit) const {
    if (hit == kJumpBack) return jumpBack;
    return hit == kSpring ? spring : AttackMove{};
}
