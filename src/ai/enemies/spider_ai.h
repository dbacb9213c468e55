#pragma once

#include "ai/enemies/beast_ai.h"

/// A spider bites up to three times, springs at its target, or stuns him while it jumps back.
class SpiderAI : public GroundBeastAI {
public:
    int NumComboHits() const override { return 3; }
    int DieVariantsCount() const override { return 3; }
    bool MoveWithRotationAnimation() const override { return true; }
    float AnimationMoveSpeedMultiplier() const override { return Speed() * moveAnimationMultiplier; }
    float AnimationRotationSpeedMultiplier() const override {
        return RotationSpeed() * rotationAnimationMultiplier;
    }
    ItemSoundMaterial GetWeaponSoundMaterial() const override { return ItemSoundMaterial::SpiderFist; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    AttackMove getAttackMove(std::string_view hit) const override;

private:
    float moveAnimationMultiplier = 0.19f, rotationAnimationMultiplier = 0.0125f;
    AttackMove jumpBack{-1.75f, 0.55f}, spring{2.1f, 0.25f};
};
