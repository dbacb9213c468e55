#pragma once

#include <optional>

#include "characters/states/character_state.h"
#include "items/vfx/vfx_boss_jump_effect.h"

class RatBossAI;
struct MegaJumpSettings;

/// The rat boss crouches, flies to a mark on the ground and lands with a blow. Nothing hurts him meanwhile.
/// While he crouches any other order calls it off; in the air it has to wait.
class RatMegaJumpState : public CharacterState {
public:
    RatMegaJumpState(RatBossAI& owner, const MegaJumpSettings& jump);

    /// For the jump that has begun. Without one he lands beside his target, if he sees him.
    void SetLandingPosition(std::optional<Vec3> position) { forced_landing = position; }
    /// The crouch is over. Without ground to land on, so is the jump.
    void TakeOff();
    void RemoveMark() { landing_circle_display.DestroyTelegraph(); }

    void Start() override;
    void End() override;
    void ForceEnd() override { finish(); }
    void Update() override;

private:
    struct JumpPlan {
        Vec3 start, landing;
    };

    /// His attack target, or else the player; null when there is neither.
    CharacterBase* target() const;
    std::optional<Vec3> beside_target() const;
    std::optional<Vec3> find_landing() const;

    float flight_time() const;
    Vec3 on_parabola() const;
    Vec3 in_phases() const;

    void land();
    void strike(Vec3 point) const;
    /// He stands and is a fighter again.
    void finish();
    void set_fighting(bool on) const;

    RatBossAI& rat;
    const MegaJumpSettings& settings;
    std::optional<Vec3> forced_landing;
    std::optional<JumpPlan> flight;  // none while he crouches
    float timer = 0;                 // of the crouch, then of the flight
    VFXBossJumpEffect landing_circle_display;
};
