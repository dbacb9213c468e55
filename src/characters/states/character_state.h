#pragma once

#include <cstdint>
#include <string_view>

#include "characters/character_types.h"
#include "core/engine_types.h"
#include "engine/animation/animator.h"

class CharacterBase;

enum class CharacterStateStatus : std::int32_t { Starting, Running, Ending, Done };

/// One thing that a fighter can be doing. It tells his animator, holds him while it must, and is begun and
/// ended again and again, so `Start` sets everything anew.
class CharacterState {
public:
    CharacterState(CharacterBase& owner, CharacterStateType type);
    virtual ~CharacterState() = default;
    CharacterState(const CharacterState&) = delete;
    CharacterState& operator=(const CharacterState&) = delete;

    CharacterStateType StateType() const { return stateType; }
    CharacterStateStatus StateStatus() const { return stateStatus; }
    /// Begun, and not asked to end since.
    bool IsRunning() const { return stateStatus <= CharacterStateStatus::Running; }

    virtual void Start() = 0;
    /// A request: the state is `Done` afterwards, or will be when it has finished.
    virtual void End() = 0;
    virtual void ForceStart() { Start(); }
    virtual void ForceEnd() { End(); }
    virtual void Update() = 0;

    /// `from` may be null.
    virtual void RecieveHit(CharacterBase* /*from*/, HitType) {}
    virtual void SetAnimationVariant(int) {}

protected:
    /// A parameter of the animator, if there is one. It shows in the next frame.
    template <class Value>
    void set(engine::AnimatorKey parameter, Value value) const {
        if (animator) animator->Set(parameter, static_cast<float>(value));
    }
    /// Whether a layer rests in this state. Without an animator there is nothing to wait for.
    bool has_reached(int layer, std::string_view state) const { return has_reached(layer, state, layer); }
    bool has_reached(int layer, std::string_view state, int layer_at_rest) const;

    /// He is busy and can't move, or is free again.
    void hold_character();
    void release_character();
    /// One frame of turning on the spot, with steps.
    void rotateWholeBody(Vec3 direction);
    void straighten_upper_body();
    /// One frame of turning to his target, at the speed of a battle.
    void turn_to_target();

    CharacterBase& character;
    engine::Ref<engine::Animator> animator;
    CharacterStateStatus stateStatus = CharacterStateStatus::Done;
    bool isTurning = false;

private:
    CharacterStateType stateType;
};
