#pragma once

#include <string>

#include "characters/states/character_state.h"

/// A fighter lies in wait until another state is asked for. Then he comes out, and that state follows.
class StartHiddenState : public CharacterState {
public:
    /// `rotates`: he turns to his target while he comes out.
    StartHiddenState(CharacterBase& owner, bool rotates)
        : CharacterState(owner, CharacterStateType::StartHidden), need_rotate(rotates) {}

    void SetAnimationVariant(int variant) override { animation_variant = variant; }
    /// His clip stands still for the seconds of the delay.
    void SetNeedUseTeleportEffect(bool use_teleport_effect, float animation_delay);

    void Start() override;
    void End() override;
    void ForceEnd() override;
    void Update() override;

protected:
    /// The flash in which he arrives, if he is to have one.
    virtual void show_teleport_effect();
    virtual void endState();
    virtual bool canEnd() const;

    // He is out when this layer is in this state.
    int animationLayer = 0;
    std::string endStateName = "Idle";

private:
    void start_animation();

    bool need_rotate;
    int animation_variant = 0;
    bool need_use_teleport_effect = false;
    float start_delay = 0, delay_timer = 0, state_timer = 0;
};
