#include "ai/enemies/rat_boss/rat_boss_ai.h"

#include "ai/enemies/rat_boss/rat_mega_jump_state.h"
#include "engine/templates/fields.h"
#include "gui/cameras/game_camera.h"
#include "levels/level_events.h"

void RatBossAI::StartMegaJump() {
    start_jump({});
}

void RatBossAI::StartMegaJump(Vec3 landing_position) {
    start_jump(landing_position);
}

bool RatBossAI::IsMegaJumpInProgress() const {
    return IsInState(CharacterStateType::MegaJump) && jump_state->IsRunning();
}

void RatBossAI::OnMegaJumpTakeoff() {
    if (IsMegaJumpInProgress()) jump_state->TakeOff();
}

void RatBossAI::OnAreaHit() {
    if (!IsRestored()) GameCamera::ShakeCurrent(jump.megaJumpCameraShake);
    LevelEvents::RunLevelAction(LevelTriggerEvents::BossDie);
}

void RatBossAI::Describe(engine::Fields& fields) {
    RatAI::Describe(fields);
    jump.Describe(fields);
    fields("megaJumpMinDistance", megaJumpMinDistance);
    fields("megaJumpCooldown", megaJumpCooldown);
    fields("gasStartDelayAfterEntryJump", gasStartDelayAfterEntryJump);
    fields("gasSideDuration", gasSideDuration);
    fields("ratSpawnGasPhaseCount", ratSpawnGasPhaseCount);
}

void RatBossAI::Created() {
    RatAI::Created();
    jump_state = &addState<RatMegaJumpState>(*this, jump);
}

void RatBossAI::Destroyed() {
    if (jump_state) jump_state->RemoveMark();
    RatAI::Destroyed();
}

void RatBossAI::start_jump(std::optional<Vec3> landing_position) {
    if (IsMegaJumpInProgress() || IsDead()) return;
    StopAutoMovement();
    forceSetState(CharacterStateType::MegaJump);
    jump_state->SetLandingPosition(landing_position);
}
