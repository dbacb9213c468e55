#include "ai/enemies/demons/hell_dog_ai.h"

#include "ai/enemies/beast_states.h"
#include "ai/enemies/demons/demon_start_hidden_state.h"
#include "characters/states/anim_vars.h"
#include "core/math/game_random.h"
#include "engine/drawing/shape.h"
#include "engine/templates/fields.h"

namespace {

constexpr std::string_view kLeap = "dog_power";

class HellDogBattleState : public TurnAndAttackState {
public:
    using TurnAndAttackState::TurnAndAttackState;

    void ComboHit(int) override { order_attack(0); }
    void PowerAttack() override { order_attack(1); }

private:
    bool turns_in_attack() const override { return false; }
    void show_hit(HitType hit_type) override {
        flinch(hit_type);
        set(AnimVars::AnimationVariant, GameRandom::Rand(0, 2, GameRandom::Main));
    }
};

}  // namespace

void HellDogAI::Describe(engine::Fields& fields) {
    GroundBeastAI::Describe(fields);
    gait.Describe(fields);
    fields("dogRenderer", dogRenderer);
    fields("leap", leap);
}

void HellDogAI::Created() {
    GroundBeastAI::Created();
    addState<HellDogBattleState>(*this);
    addState<DemonStartHiddenState>(*this, dogRenderer);
}

AttackMove HellDogAI::getAttackMove(std::string_view hit) const {
    return hit == kLeap ? aimed(leap) : AttackMove{};
}
