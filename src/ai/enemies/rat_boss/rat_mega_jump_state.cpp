#include "ai/enemies/rat_boss/rat_mega_jump_state.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "ai/ai_manager.h"
#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "characters/effects/effect_data_list.h"
#include "characters/player.h"
#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "core/sound/sound_manager.h"
#include "engine/ground/ground.h"
#include "engine/physics/physics.h"
#include "engine/scene/clock.h"
#include "gui/cameras/game_camera.h"
#include "rules/game_layer.h"

using engine::kUp;

namespace {

const engine::AnimatorKey kStunJump = "StunJump";

constexpr float kGapToTarget = 0.5f;  // between their bodies, where he lands

float progress(float time, float duration) {
    return duration > 0 ? std::clamp(time / duration, 0.0f, 1.0f) : 1;
}

}  // namespace

RatMegaJumpState::RatMegaJumpState(RatBossAI& owner, const MegaJumpSettings& jump)
    : CharacterState(owner, CharacterStateType::MegaJump),
      rat(owner),
      settings(jump),
      landing_circle_display(jump.megaJumpLandingRadius) {}

void RatMegaJumpState::Start() {
    stateStatus = CharacterStateStatus::Running;
    flight.reset();
    timer = 0;
    hold_character();
    set_fighting(false);
    rat.SetGodModeState(true);
    rat.SetCollisionEnabled(false);
    set(kStunJump, true);
}

void RatMegaJumpState::End() {
    if (!flight) finish();
}

void RatMegaJumpState::Update() {
    if (!IsRunning()) return;
    timer += engine::Clock::Delta();
    if (!flight) {
        if (target()) rat.RotateBody(target()->Position() - rat.Position());
        if (timer >= settings.megaJumpTakeoffEventFallbackTime) TakeOff();
    } else if (timer >= flight_time()) {
        land();
    } else {
        rat.SetPosition(settings.megaJumpMovementMode == MegaJumpMovementMode::Parabola ? on_parabola()
                                                                                        : in_phases());
    }
}

void RatMegaJumpState::TakeOff() {
    if (flight) return;
    const std::optional<Vec3> landing = find_landing();
    if (!landing) return finish();
    flight = JumpPlan{rat.Position(), *landing};
    timer = 0;
    landing_circle_display.SpawnTelegraph(*landing);
}

CharacterBase* RatMegaJumpState::target() const {
    return rat.AttackTarget() ? rat.AttackTarget() : Player::Current();
}

/// On the side from which he comes.
std::optional<Vec3> RatMegaJumpState::beside_target() const {
    const CharacterBase* const victim = target();
    if (!rat.IsTargetVisible(victim, true)) return {};
    Vec3 side = UtilsMath::GetMoveDirectionVector(rat.Position() - victim->Position());
    if (side == Vec3(0)) side = -victim->CurrentDirection();
    return victim->Position() + side * (victim->Radius() + rat.Radius() + kGapToTarget);
}

std::optional<Vec3> RatMegaJumpState::find_landing() const {
    std::optional<Vec3> point = forced_landing ? forced_landing : beside_target();
    if (point)
        point = engine::Ground::Nearest(*point, settings.megaJumpLandingNavMeshSearchRadius, rat.MoveAreas());
    if (!point) return {};
    const auto floor = engine::Physics::Ray(*point + kUp * 5.0f, -kUp, 50, {GameLayer::Ground});
    return floor ? floor->point : *point;
}

float RatMegaJumpState::flight_time() const {
    return (settings.megaJumpAscentTime + settings.megaJumpMoveTime + settings.megaJumpDescentTime) *
           settings.megaJumpDurationMultiplier;
}

Vec3 RatMegaJumpState::on_parabola() const {
    const float share = progress(timer, flight_time());
    const float height = std::sin(share * std::numbers::pi_v<float>) * settings.megaJumpParabolaHeight;
    return glm::mix(flight->start, flight->landing, share) + kUp * height;
}

Vec3 RatMegaJumpState::in_phases() const {
    const auto [start, landing] = *flight;
    const float peak = settings.megaJumpHeight + std::max(start.y, landing.y);
    const Vec3 corners[] = {start, {start.x, peak, start.z}, {landing.x, peak, landing.z}, landing};
    const float times[] = {settings.megaJumpAscentTime, settings.megaJumpMoveTime,
                           settings.megaJumpDescentTime};

    float time = timer / settings.megaJumpDurationMultiplier;
    int phase = 0;
    for (; phase < 2 && time >= times[phase]; ++phase) time -= times[phase];
    return glm::mix(corners[phase], corners[phase + 1],
                    glm::smoothstep(0.0f, 1.0f, progress(time, times[phase])));
}

void RatMegaJumpState::land() {
    const Vec3 point = flight->landing;
    rat.SetPosition(point);
    finish();
    strike(point);
    landing_circle_display.SpawnLandingVfx(point);
    if (settings.megaJumpLandingSound) SoundManager::PlaySound3D(point, settings.megaJumpLandingSound);
    GameCamera::ShakeCurrent(settings.megaJumpCameraShake);
    rat.Idle();
}

void RatMegaJumpState::strike(Vec3 point) const {
    Player* const player = Player::Current();
    if (!player || player->IsDead()) return;
    const float gap =
        glm::length(UtilsMath::GetGroundedVector(player->Position() - point)) - player->Radius();
    float factor = 0;
    if (gap <= rat.Radius())
        factor = settings.megaJumpDirectHitDamageMultiplier;
    else if (gap <= settings.megaJumpLandingRadius)
        factor = settings.megaJumpAreaHitDamageMultiplier;
    if (factor <= 0) return;

    Damage damage(DamageType::Physical,
                  std::max<std::uint64_t>(Amounts::Scale(rat.Stats().Damage(), factor), 1), rat.Group());
    damage.hitComboType = HitComboType::Area;
    damage.fromPosition = point;
    damage.CanStun = true;
    damage.StunTime = rat.calcStunTime(nullptr);
    player->AddBeforeHitEffects(&rat, damage);
    player->Hit(&rat, damage, {});
}

void RatMegaJumpState::finish() {
    if (!IsRunning()) return;
    stateStatus = CharacterStateStatus::Done;
    if (flight) rat.SetPosition({rat.Position().x, flight->landing.y, rat.Position().z});
    flight.reset();
    RemoveMark();
    set(kStunJump, false);

    if (target()) {
        rat.SetTargetDirection(UtilsMath::GetMoveDirectionVector(target()->Position() - rat.Position()));
        rat.SetCurrentDirection(rat.TargetDirection());
    }
    rat.SetCollisionEnabled(!rat.IsDead());
    rat.SetGodModeState(false);
    release_character();
    set_fighting(rat.FightEnabledAfterMegaJump());
}

void RatMegaJumpState::set_fighting(bool on) const {
    AIManager::SetCharacterSignalsEnabled(rat.CharacterId(), on);
    AIManager::SetAggressive(rat.CharacterId(), on);
}
