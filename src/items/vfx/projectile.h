#pragma once

#include <string>

#include "characters/character_base.h"
#include "core/sound/sound_manager.h"
#include "engine/physics/body.h"
#include "engine/templates/fields.h"
#include "items/vfx/projectile_move_vfx.h"

/// What flies from a shooter to whoever is in the way. Shots come from the pool and return there.
class Projectile : public engine::Component {
public:
    /// Nobody may have shot it.
    virtual void Init(CharacterBase* shooter) { owner = shooter; }
    /// Begins at a point, with its trail. How it flies is up to its kind.
    virtual void Shoot(const Damage& shot_damage, Vec3 start, Vec3 direction, float speed);

    void Describe(engine::Fields& fields) override;

protected:
    engine::Ref<CharacterBase> owner;
    Damage damage;
    engine::Ref<ProjectileMoveVFX> move_vfx;  // the trail
    SoundId hitSound;
    std::string moveVfxKey, hitVfxKey;  // templates of trail and impact; may be empty

private:
    void start_trail(ProjectileMoveVFX& trail);
};

/// Flies as a body and hits the first that it touches, its shooter excepted.
class PhysicalProjectile : public Projectile {
public:
    void Shoot(const Damage& shot_damage, Vec3 start, Vec3 direction, float speed) override;

    void Created() override;
    void ContactBegan(const engine::Contact& contact) override;

private:
    void show_hit(Vec3 point);
    void hit(CharacterBase& target);

    engine::Ref<engine::Body> ammo_rigidbody;
    bool is_active = false;  // in flight
};
