#pragma once

#include "characters/states/start_hidden_state.h"

/// A rat lies in wait, or flies out of a pipe. Nothing cuts its flight short.
class RatStartHiddenState : public StartHiddenState {
public:
    explicit RatStartHiddenState(CharacterBase& owner) : StartHiddenState(owner, true) {}

    void Launch(Vec3 start_velocity, float pull, float ground_height, bool auto_agro);

    void ForceEnd() override;
    void Update() override;

protected:
    bool canEnd() const override { return !is_launching && StartHiddenState::canEnd(); }

private:
    void land(Vec3 point);
    void join_the_fight() const;

    bool is_launching = false;
    Vec3 velocity{0};
    float gravity = 0;
    float ground_y = 0;
    bool launch_auto_agro = true;
};
