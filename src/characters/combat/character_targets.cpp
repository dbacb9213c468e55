/*
 * Moves a fighter in and out of battle mode, ties him to a shared battle and tells which targets
 * he can see. Battle mode and membership in a battle are separate: DisableBattleMode doesn't
 * itself touch currentBattle, and LeaveBattle doesn't itself change the mode. IsTargetVisible
 * casts its own rays from the eyes, while FindTargets leaves the search to hitDetection.
 */
#include <algorithm>
#include <array>
#include <utility>

#include "ai/ai_manager.h"
#include "characters/character_base.h"
#include "characters/combat/battle_manager.h"
#include "characters/combat/hit_detection.h"
#include "characters/states/character_battle_state.h"
#include "characters/states/character_layer_animator_controller.h"
#include "core/math/utils_math.h"
#include "engine/physics/physics.h"
#include "rules/game_layer.h"

using namespace engine;

namespace {

constexpr float kSightAngle = 80;  // to each side

bool is_seen_at(Vec3 eye, Vec3 point, const CharacterBase& target, bool ignore_characters) {
    std::array<Physics::Hit, 10> buffer;
    // The first hit that counts decides, so this relies on RayAll's order. Objects in
    // VisibleObstacle don't block the view, other characters do unless ignored, and a ray that
    // meets nothing of the target leaves him unseen.
    for (const Physics::Hit& hit : Physics::RayAll(eye, point - eye, glm::distance(eye, point), buffer)) {
        if (hit.object->Layer() == GameLayer::VisibleObstacle) continue;
        // His wall probe and his guard are colliders on objects below him.
        const auto* const character = hit.object->FindAbove<CharacterBase>();
        if (character == &target) return true;
        if (!character || !ignore_characters) return false;
    }
    return false;
}

}  // namespace

void CharacterBase::BattleMode(Vec3 direction, MovementMode mode) {
    findAttackTarget(leaveBattleRadius, AIManager::FindEnemyMode::AtScreenAgro);
    const CharacterBase* const target = AttackTarget();
    BattleMode(
        direction,
        target ? UtilsMath::GetMoveDirectionVector(target->Position() - Position()) : CurrentDirection(),
        mode);
}

void CharacterBase::BattleMode(Vec3 direction, Vec3 look_direction, MovementMode mode) {
    findAttackTarget(leaveBattleRadius, AIManager::FindEnemyMode::AtScreenAgro);
    if (CharacterBattleState* const battle = battle_state()) {
        // A running battle state only needs new movement. One that is Ending is started again and
        // then goes through EnableBattleMode like a fresh entry, so that the flag, event and
        // animation are set again.
        if (battle->StateStatus() != CharacterStateStatus::Ending)
            return SetMove(direction, look_direction, mode);
        battle->Start();
    }
    EnableBattleMode(direction, look_direction, mode);
}

void CharacterBase::EnableBattleMode(Vec3 direction, Vec3 look_direction, MovementMode mode) {
    isBattleMode = true;
    if (is_moving) SetMove(direction, look_direction, mode);
    setState(CharacterStateType::Battle, false);
    event(CharacterCallback::BattleEnter).Run();
    if (characterAnimatorController) characterAnimatorController->SetBattle(true);
}

void CharacterBase::DisableBattleMode() {
    isBattleMode = false;
    event(CharacterCallback::BattleExit).Run();
    if (characterAnimatorController) characterAnimatorController->SetBattle(false);
}

void CharacterBase::OffBattleMode() {
    DisableBattleMode();
    Idle();
}

void CharacterBase::SetBattle(CharacterBase& target) {
    BattleManager::SetBattle(*this, target);
}

void CharacterBase::OnBattleStart(std::shared_ptr<CharacterBattle> battle) {
    currentBattle.OnBattleStart(std::move(battle));
}

void CharacterBase::LeaveBattle() {
    currentBattle.LeaveBattle(*this);
    attackTarget = nullptr;
}

Vec3 CharacterBase::BattlePosition() const {
    const CharacterBase* const target = AttackTarget();
    return target ? currentBattle.GetBattlePosition(*target) : Position();
}

int CharacterBase::FindTargets(float distance, std::span<CharacterBase*> visible_targets) {
    const int found = hitDetection->CheckShootHits(eyePosition->Position(), CurrentDirection(), kSightAngle,
                                                   Height(), distance, hitLayers, false);
    // When the span is too short the rest are dropped; hitDetection sorts his attack target first
    // and then the nearest, so those stay.
    const int count = std::min(found, static_cast<int>(visible_targets.size()));
    for (int i = 0; i < count; ++i)
        visible_targets[static_cast<std::size_t>(i)] = hitDetection->GetHitTarget(i);
    return count;
}

bool CharacterBase::IsTargetVisible(const CharacterBase* target, bool ignore_characters) const {
    if (!target) return false;
    const Vec3 feet = target->Position();
    const Vec3 waist = feet + kUp * target->Height() / 2.f, aside = kRight * target->Radius();
    // One visible point is enough, so someone half hidden is seen. With height 2 and radius 0.5
    // the rays go to 0.1 and 2 above his feet, and to 0.5 on either side at height 1.
    const Vec3 points[] = {feet + kUp * 0.1f, feet + kUp * target->Height(), waist + aside, waist - aside};
    return std::ranges::any_of(points, [&](Vec3 point) {
        return is_seen_at(eyePosition->Position(), point, *target, ignore_characters);
    });
}

float CharacterBase::DistanceToTarget(const CharacterBase& target) const {
    // Measured flat, and negative at close range: with radius 0.5, 3 away gives 2 and 0.8 away
    // gives -0.2.
    return glm::length(UtilsMath::GetGroundedVector(target.Position() - eyePosition->Position())) -
           2 * target.Radius();
}
