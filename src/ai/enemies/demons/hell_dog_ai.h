#pragma once

#include "ai/enemies/beast_ai.h"

namespace engine {
class Shape;
}

/// A hell dog bites once, or leaps at its target. It can't turn while it does.
class HellDogAI : public GroundBeastAI {
public:
    int IdleVariantsCount() const override { return 2; }
    bool MoveWithRotationAnimation() const override { return true; }
    float AnimationMoveSpeedMultiplier() const override { return gait.MoveMultiplier(*this); }
    float AnimationRotationSpeedMultiplier() const override { return gait.RotationMultiplier(*this); }
    ItemSoundMaterial GetWeaponSoundMaterial() const override { return ItemSoundMaterial::HellDogFist; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    AttackMove getAttackMove(std::string_view hit) const override;

private:
    engine::Ref<engine::Shape> dogRenderer;
    BeastGait gait{1, 0.195f, 0.0045f};
    Leap leap;
};
