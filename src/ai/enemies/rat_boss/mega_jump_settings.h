#pragma once

#include <cstdint>

#include "engine/sound/sound.h"
#include "rules/camera_shake_option.h"

/// Straight up, across and straight down, or in one arc.
enum class MegaJumpMovementMode : std::int32_t { Phases, Parabola };

/// How the rat boss jumps, in metres and seconds.
struct MegaJumpSettings {
    static constexpr float kUsualDurationMultiplier = 0.75f;

    MegaJumpMovementMode megaJumpMovementMode = MegaJumpMovementMode::Parabola;
    float megaJumpTakeoffEventFallbackTime = 1.2f;  // he leaps after this even if his clip says nothing
    float megaJumpDurationMultiplier =
        kUsualDurationMultiplier;  // on the three times; a parabola takes their sum
    float megaJumpAscentTime = 0.55f;
    float megaJumpMoveTime = 0.8f;
    float megaJumpDescentTime = 0.45f;
    float megaJumpHeight = 5;  // above the higher end, in phases
    float megaJumpParabolaHeight = 5;
    float megaJumpLandingNavMeshSearchRadius = 2;
    float megaJumpLandingRadius = 2;               // without it the landing is neither marked nor shown
    float megaJumpDirectHitDamageMultiplier = 2;   // right under him
    float megaJumpAreaHitDamageMultiplier = 0.5f;  // within the radius
    engine::SoundId megaJumpLandingSound;
    CameraShakeOption megaJumpCameraShake = {0.5f, 0.18f, 0.5f};

    /// Among the values of the boss himself.
    void Describe(engine::Fields& fields);
};
