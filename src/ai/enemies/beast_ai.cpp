#include "ai/enemies/beast_ai.h"

#include <algorithm>

#include "ai/enemies/beast_states.h"
#include "characters/states/basic_states.h"
#include "characters/states/character_layer_animator_controller.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"
#include "items/dressing/beast_appearance.h"

namespace {

/// A beast has no stance to blend into; it only flinches.
class BeastLayerAnimatorController : public CharacterLayerAnimatorController {
public:
    using CharacterLayerAnimatorController::CharacterLayerAnimatorController;

    void Update() override {}
    void SetBattle(bool) override {}
};

/// Degrees to each side of straight away, within which a target counts as fleeing.
constexpr float kFleeingAngle = 45;

}  // namespace

BeastAI::BeastAI() : beastAppearance(std::make_unique<BeastAppearance>()) {}
BeastAI::~BeastAI() = default;

void BeastAI::SetLevel(std::uint64_t level) {
    EnemyFighter::SetLevel(level);
    beastAppearance->Dress(level);
}

void BeastAI::LeaveBattle() {
    EnemyFighter::LeaveBattle();
    DisableBattleMode();
}

void BeastAI::OnStartAttackSound() {
    if (IsAttackInProgress())
        SoundManager::PlaySound3D(Position(), SoundType::Whoosh, GetWeaponSoundMaterial());
}

Vec3 BeastAI::DirectionToTarget() const {
    const CharacterBase* const target = AttackTarget();
    return target ? UtilsMath::GetMoveDirectionVector(target->Position() - Position()) : TargetDirection();
}

void BeastAI::Describe(engine::Fields& fields) {
    EnemyFighter::Describe(fields);
    fields.Optional("beastAppearance", beastAppearance);
}

void BeastAI::Created() {
    EnemyFighter::Created();
    beastAppearance->Init(rootBone ? *rootBone : Object());
}

void BeastAI::createAnimatorLayerController(engine::Animator& model_animator) {
    characterAnimatorController =
        std::make_unique<BeastLayerAnimatorController>(model_animator, battleOnBlendTime);
}

void BeastAI::Leap::Describe(engine::Fields& fields) {
    fields("distance", distance);
    fields("maxDistance", maxDistance);
    fields("time", time);
}

AttackMove BeastAI::aimed(const Leap& leap) const {
    const CharacterBase* const target = AttackTarget();
    if (!target) return {leap.distance, leap.time};
    const Vec3 way = target->Position() - Position();
    const bool is_fleeing =
        target->IsMoving() && UtilsMath::Angle(target->MoveDirection(), way) < kFleeingAngle;
    const float gap = glm::length(way) - (is_fleeing ? 0 : Radius() + target->Radius());
    return {std::min(gap, leap.maxDistance), leap.time};
}

void GroundBeastAI::Created() {
    BeastAI::Created();
    addState<IdleState>(*this);
    addState<MotionState>(*this);
    addState<DieState>(*this);
    addState<BeastKnockdownState>(*this);
    addState<IdleStunState>(*this);
    Idle();
}

float BeastGait::MoveMultiplier(const CharacterBase& beast) const {
    return beast.Speed() *
           (beast.MoveMode() == MovementMode::Run ? runAnimationMultiplier : walkAnimationMultiplier);
}

float BeastGait::RotationMultiplier(const CharacterBase& beast) const {
    return beast.RotationSpeed() * rotationAnimationMultiplier;
}

void BeastGait::Describe(engine::Fields& fields) {
    fields("walkAnimationMultiplier", walkAnimationMultiplier);
    fields("runAnimationMultiplier", runAnimationMultiplier);
    fields("rotationAnimationMultiplier", rotationAnimationMultiplier);
}
