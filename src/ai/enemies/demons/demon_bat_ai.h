#pragma once

#include "ai/enemies/demons/fly_beast_ai.h"

class PhysicalProjectile;

/// A demon bat spits, and dives to bite. It begins in the air or on the ground, by chance.
class DemonBatAI : public FlyBeastAI {
public:
    /// A beat of its wings.
    void OnRunAnimation() override;
    void OnStartRangeAttackSound() override;

    int NumComboHits() const override { return 0; }
    bool CanStartRangeAttack() const override { return projectile; }
    ItemSoundMaterial GetWeaponSoundMaterial() const override { return ItemSoundMaterial::DemonBatFist; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void Destroyed() override;

protected:
    AttackMove getAttackMove(std::string_view hit) const override;
    void shoot(Vec3 direction) override;

private:
    void prepare_projectile();

    Leap leap;
    engine::Ref<engine::SceneObject> projectileStartPosition;
    std::string projectileKey;  // without it the bat never spits
    float projectileSpeed = 0;

    engine::Ref<PhysicalProjectile> projectile;  // the next shot, switched off
    float fly_sound_timer = 0;
};
