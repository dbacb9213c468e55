#pragma once

#include "ai/enemies/beast_ai.h"

/// A rat bites up to three times or leaps. It may be flung out of a pipe before it joins the fight.
class RatAI : public GroundBeastAI {
public:
    /// It flies until it is down at `ground_y`, and lands ready to fight. The forces are speeds. With
    /// `auto_agro` it goes for the player without having to see him.
    void Launch(Vec3 direction, float forward_force, float up_force, float gravity, float ground_y,
                bool auto_agro);

    int NumComboHits() const override { return 3; }
    int IdleVariantsCount() const override { return 3; }
    bool MoveWithRotationAnimation() const override { return true; }
    float AnimationMoveSpeedMultiplier() const override { return gait.MoveMultiplier(*this); }
    float AnimationRotationSpeedMultiplier() const override { return gait.RotationMultiplier(*this); }
    ItemSoundMaterial GetWeaponSoundMaterial() const override { return ItemSoundMaterial::RatFist; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    AttackMove getAttackMove(std::string_view hit) const override;

private:
    BeastGait gait{0.72f, 0.27f, 0.0085f};
    AttackMove lastBiteMove{-0.2f, 0.1f};
    Leap leap;
};
