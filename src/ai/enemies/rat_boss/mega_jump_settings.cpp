#include "ai/enemies/rat_boss/mega_jump_settings.h"

#include "engine/templates/fields.h"

void MegaJumpSettings::Describe(engine::Fields& fields) {
    fields("megaJumpMovementMode", megaJumpMovementMode);
    fields("megaJumpTakeoffEventFallbackTime", megaJumpTakeoffEventFallbackTime);
    fields("megaJumpDurationMultiplier", megaJumpDurationMultiplier);
    fields("megaJumpAscentTime", megaJumpAscentTime);
    fields("megaJumpMoveTime", megaJumpMoveTime);
    fields("megaJumpDescentTime", megaJumpDescentTime);
    fields("megaJumpHeight", megaJumpHeight);
    fields("megaJumpParabolaHeight", megaJumpParabolaHeight);
    fields("megaJumpLandingNavMeshSearchRadius", megaJumpLandingNavMeshSearchRadius);
    fields("megaJumpLandingRadius", megaJumpLandingRadius);
    fields("megaJumpDirectHitDamageMultiplier", megaJumpDirectHitDamageMultiplier);
    fields("megaJumpAreaHitDamageMultiplier", megaJumpAreaHitDamageMultiplier);
    fields("megaJumpLandingSound", megaJumpLandingSound);
    fields("megaJumpCameraShake", megaJumpCameraShake);

    if (megaJumpDurationMultiplier <= 0) megaJumpDurationMultiplier = kUsualDurationMultiplier;
    if (!megaJumpCameraShake.IsValid()) megaJumpCameraShake = {2, 0.4f, 0.7f};
}
