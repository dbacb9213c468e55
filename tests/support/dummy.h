#pragma once

#include "characters/character_base.h"
#include "characters/effects/character_effects_manager.h"
#include "characters/states/basic_states.h"
#include "characters/states/character_layer_animator_controller.h"
#include "characters/stats/enemy_stats.h"

/// The plainest fighter: 100 health, and he stands, walks and dies. He needs none of the game's data.
class Dummy : public CharacterBase {
public:
    using CharacterBase::addState;

    void Created() override {
        CharacterBase::Created();
        addState<IdleState>(*this);
        addState<MotionState>(*this);
        addState<DieState>(*this);
        Idle();
    }

protected:
    void onAwake() override {
        stats = &own_stats;
        effectsManager = &own_effects;
    }
    void createAnimatorLayerController(engine::Animator& model_animator) override {
        characterAnimatorController =
            std::make_unique<CharacterLayerAnimatorController>(model_animator, battleOnBlendTime);
    }
    void onDie() override {}

private:
    EnemyStats own_stats{this};
    CharacterEffectsManager own_effects{own_stats, nullptr};
};
