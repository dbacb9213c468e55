#pragma once

#include <array>

#include "characters/states/character_layer_animator_controller.h"

class Human;

/// Raises and lowers the poses of a human's arms: how he holds his things, and his guard. It runs in real
/// time, so that they follow what he puts on while the game is paused.
class HumanLayerAnimatorController : public CharacterLayerAnimatorController {
public:
    HumanLayerAnimatorController(const Human& human, engine::Animator& model_animator, float blend_seconds);

    void SetHandItem(bool holds_shield);
    /// His guard counts once it is half way up.
    bool IsBlocking() const { return last_blocking && pose_of(block_layer()).weight > 0.5f; }
    /// Without blending.
    void OffBlockLayers();

    void Update() override;
    /// He holds his things in the same way in and out of battle.
    void SetBattle(bool is_battle_mode) override;

private:
    struct Pose {
        int layer;
        float weight = 0;
    };

    int hand_layer() const;
    int block_layer() const;
    const Pose& pose_of(int layer) const;
    void choose_poses();

    const Human& owner;
    bool has_shield = false, last_blocking = false;
    std::array<Pose, 4> poses{{{CharacterAnimationLayer::Hands},
                               {CharacterAnimationLayer::HandsWithShield},
                               {CharacterAnimationLayer::Block},
                               {CharacterAnimationLayer::BlockWithShield}}};
};
