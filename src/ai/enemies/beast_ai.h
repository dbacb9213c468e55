#pragma once

#include "ai/enemies/enemy_fighter.h"
#include "characters/character_base.h"
#include "core/sound/sound_settings.h"

class BeastAppearance;

/// Any enemy that is no human. It has no bags and no guard; what it wears is only for the eye.
class BeastAI : public EnemyFighter<CharacterBase> {
public:
    /// The layer of its animator for deaths and whatever else takes the whole body.
    static constexpr int kActionsLayer = 3;

    BeastAI();
    ~BeastAI() override;

    /// It also dresses for that level.
    void SetLevel(std::uint64_t level) override;
    void LeaveBattle() override;
    void OnStartAttackSound() override;

    /// The layer of its animator that tells when it is on its feet again.
    virtual int StunAnimatorLayer() const { return 2; }
    /// How fast its feet step when it turns on the spot.
    virtual float AnimationRotationSpeedMultiplier() const { return 1; }
    /// Level. Without a target, where it wants to face.
    Vec3 DirectionToTarget() const;

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    void createAnimatorLayerController(engine::Animator& model_animator) override;

    struct Leap {
        float distance = 1.2f;  // without a target
        float maxDistance = 3;
        float time = 0.15f;

        void Describe(engine::Fields& fields);
    };
    /// At its target: up to his body, or right onto him when he runs away.
    AttackMove aimed(const Leap& leap) const;

    std::unique_ptr<BeastAppearance> beastAppearance;
};

/// A beast that walks. The kinds add their stance and their ways to come out of hiding.
class GroundBeastAI : public BeastAI {
public:
    void Created() override;
};

/// Factors from a beast's speeds to those of its clips, so that its feet don't slide.
struct BeastGait {
    float walkAnimationMultiplier = 1, runAnimationMultiplier = 1, rotationAnimationMultiplier = 0.0085f;

    float MoveMultiplier(const CharacterBase& beast) const;
    float RotationMultiplier(const CharacterBase& beast) const;
    /// Among the values of the beast itself.
    void Describe(engine::Fields& fields);
};
