#pragma once

#include "ai/enemies/beast_ai.h"

namespace engine {
class Shape;
}

/// A small demon. It darts in with up to four cuts, flips out of reach, and sweeps a flame from side to side.
class DemonMinionAI : public GroundBeastAI {
public:
    void OnStartRangeAttackSound() override;
    void onSectorAttackEnd() override;

    int NumComboHits() const override { return 4; }
    int IdleVariantsCount() const override { return 2; }
    bool CanStartRangeAttack() const override { return true; }
    float FlipDistance() const override { return flipDistance; }
    float AnimationMoveSpeedMultiplier() const override { return gait.MoveMultiplier(*this); }
    float AnimationRotationSpeedMultiplier() const override { return gait.RotationMultiplier(*this); }
    ItemSoundMaterial GetWeaponSoundMaterial() const override { return ItemSoundMaterial::DemonMinionFist; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Destroyed() override;

protected:
    AttackMove getAttackMove(std::string_view hit) const override;
    float getFlipTime() const override { return flipMoveTime; }

private:
    engine::Ref<engine::SceneObject> sectorAttackRoot;  // the flame hangs below it and goes where it looks
    engine::Ref<engine::Shape> minionRendrer;
    BeastGait gait{1, 0.195f, 0.0045f};
    Leap leap;
    float flipDistance = 2.5f, flipMoveTime = 0.36f;
};
