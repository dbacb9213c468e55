#pragma once

#include "characters/states/character_state.h"

/// A fighter is helpless for a time. Requests wait; only a forced state ends it early. When the time is over
/// it is `Ending`, until he is on his feet again.
class StunState : public CharacterState {
public:
    using CharacterState::CharacterState;

    void SetTime(float seconds) { time = seconds; }
    virtual bool IsOnHisFeet() const = 0;
    void EndState();

    void Start() override;
    void End() override {}
    void ForceEnd() override;
    void Update() override;

protected:
    /// The animator's parameter that is on for the time.
    virtual engine::AnimatorKey stateVarId() const = 0;

private:
    float time = 2, timer = 0;
};

/// He staggers where he stands.
class IdleStunState : public StunState {
public:
    explicit IdleStunState(CharacterBase& owner) : StunState(owner, CharacterStateType::IdleStun) {}

    /// The fall that it cuts short, or null. He gets up from that at once, but isn't free before he stands.
    void SetFall(const StunState* replaced) { fall = replaced; }
    bool IsOnHisFeet() const override { return !fall || fall->IsOnHisFeet(); }

    void Start() override;
    void ForceEnd() override;
    void Update() override;

protected:
    engine::AnimatorKey stateVarId() const override;

private:
    const StunState* fall = nullptr;
};
