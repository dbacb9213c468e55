#include "characters/states/human_layer_animator_controller.h"

#include <algorithm>

#include "characters/human.h"
#include "engine/scene/clock.h"

using namespace CharacterAnimationLayer;

HumanLayerAnimatorController::HumanLayerAnimatorController(const Human& human,
                                                           engine::Animator& model_animator,
                                                           float blend_seconds)
    : CharacterLayerAnimatorController(model_animator, blend_seconds), owner(human) {}

void HumanLayerAnimatorController::SetHandItem(bool holds_shield) {
    has_shield = holds_shield;
    choose_poses();
}

void HumanLayerAnimatorController::OffBlockLayers() {
    last_blocking = false;
    for (Pose& pose : poses) {
        if (pose.layer != Block && pose.layer != BlockWithShield) continue;
        pose.weight = 0;
        animator->SetLayerWeight(pose.layer, 0);
    }
}

void HumanLayerAnimatorController::Update() {
    choose_poses();
    for (Pose& pose : poses) {
        const bool is_raised = pose.layer == hand_layer() || (last_blocking && pose.layer == block_layer());
        const float target = is_raised ? 1 : 0;
        if (pose.weight == target) continue;
        pose.weight = blended(pose.weight, target, engine::Clock::RealDelta());
        animator->SetLayerWeight(pose.layer, pose.weight);
    }
}

void HumanLayerAnimatorController::SetBattle(bool is_battle_mode) {
    lastBattleMode = is_battle_mode;
    choose_poses();
}

int HumanLayerAnimatorController::hand_layer() const {
    return has_shield ? HandsWithShield : Hands;
}

int HumanLayerAnimatorController::block_layer() const {
    return has_shield ? BlockWithShield : Block;
}

const HumanLayerAnimatorController::Pose& HumanLayerAnimatorController::pose_of(int layer) const {
    return *std::ranges::find(poses, layer, &Pose::layer);
}

void HumanLayerAnimatorController::choose_poses() {
    last_blocking = owner.WantsBlock() && !owner.IsStunned();
}
