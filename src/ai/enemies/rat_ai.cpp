#include "ai/enemies/rat_ai.h"

#include "ai/enemies/beast_states.h"
#include "ai/enemies/rat_start_hidden_state.h"
#include "core/math/directions.h"
#include "engine/templates/fields.h"

namespace {

constexpr std::string_view kLastBite = "rat_stun", kLeap = "rat_power";

class RatBattleState : public TurnAndAttackState {
public:
    using TurnAndAttackState::TurnAndAttackState;

    void PowerAttack() override { order_attack(kPower); }

private:
    static constexpr int kPower = 3;

    bool turns_in_attack() const override { return variant() != kPower; }
    /// It doesn't bite at whoever has gone while it turned.
    void begin_blow() override {
        const CharacterBase* const target = beast.AttackTarget();
        if (variant() != kPower && target &&
            glm::distance(target->Position(), beast.Position()) > beast.MaxAttackDistance())
            return endAttack();
        TurnAndAttackState::begin_blow();
    }
};

}  // namespace

void RatAI::Describe(engine::Fields& fields) {
    GroundBeastAI::Describe(fields);
    gait.Describe(fields);
    fields("lastBiteMove", lastBiteMove);
    fields("leap", leap);
}

void RatAI::Created() {
    GroundBeastAI::Created();
    addState<RatBattleState>(*this);
    addState<RatStartHiddenState>(*this);
}

void RatAI::Launch(Vec3 direction, float forward_force, float up_force, float gravity, float ground_y,
                   bool auto_agro) {
    SetTargetDirection(direction);
    SetCurrentDirection(direction);
    SetStartHidden(true, 0, false, 0);

    const Vec3 heading = UtilsMath::Normalized(direction) * forward_force;
    getState<RatStartHiddenState>(CharacterStateType::StartHidden)
        ->Launch({heading.x, up_force, heading.z}, gravity, ground_y, auto_agro);
    const float rising_time = gravity > 0 ? up_force / gravity : 0;
    shadowFadeIn(0, 1, rising_time, rising_time);
}

AttackMove RatAI::getAttackMove(std::string_view hit) const {
    if (hit == kLastBite) return lastBiteMove;
    return hit == kLeap ? aimed(leap) : AttackMove{};
}
