/*
 * Carries a shot from its start to the first contact that counts. Shooting places the object, gets
 * it a trail and sets the body moving; the contact ends the flight, shows the impact, deals the
 * damage and releases the shot. Since the same object can be shot again, each shot has to set up
 * its pose, speeds and trail anew.
 */
#include "items/vfx/projectile.h"

#include <utility>

#include "characters/effects/effect_data_list.h"
#include "core/assets/assets_manager.h"
#include "engine/physics/collider.h"

using engine::SceneObject;

void Projectile::Describe(engine::Fields& fields) {
    fields("hitSound", hitSound);
    fields("moveVfxKey", moveVfxKey);
    fields("hitVfxKey", hitVfxKey);
}

void Projectile::Shoot(const Damage& shot_damage, Vec3 start, Vec3 direction, float) {
    damage = shot_damage;
    Object().SetPose(start, engine::LookRotation(direction));
    // A trail left from an earlier shot is used again, and no second one is made.
    if (move_vfx) return move_vfx->OnShoot(*this);
    if (moveVfxKey.empty()) return;
    AssetsManager::InstantiateFor(*this, moveVfxKey, start, [this](SceneObject& object) {
        if (auto* const trail = object.Find<ProjectileMoveVFX>())
            start_trail(*trail);
        else
            AssetsManager::Release(object);
    });
}

void Projectile::start_trail(ProjectileMoveVFX& trail) {
    // If two shots each asked for a trail before the first one arrived, the later arrival replaces
    // the earlier, which would otherwise stay attached unused.
    if (move_vfx) AssetsManager::Release(move_vfx->Object());
    move_vfx = trail;
    trail.OnShoot(*this);
}

void PhysicalProjectile::Created() {
    ammo_rigidbody = Object().FindBelow<engine::Body>();
}

void PhysicalProjectile::Shoot(const Damage& shot_damage, Vec3 start, Vec3 direction, float speed) {
    Projectile::Shoot(shot_damage, start, direction, speed);
    Object().SetActive(true);
    if (ammo_rigidbody) {
        // Spin from an earlier flight would otherwise carry over into this one.
        ammo_rigidbody->SetAngularVelocity(Vec3(0));
        ammo_rigidbody->SetVelocity(direction * speed);
    }
    is_active = true;
}

void PhysicalProjectile::ContactBegan(const engine::Contact& contact) {
    if (!is_active) return;
    auto* const target = contact.other.Object().FindAbove<CharacterBase>();
    // Touching the shooter doesn't end the flight. Anything without a character does, but then
    // nobody is hit.
    if (target && target == owner) return;
    // Cleared before the hit is dealt, so that further contacts of the same flight do no damage.
    is_active = false;
    // Has to come before the release below, because it detaches the trail, which is still attached
    // to the shot.
    show_hit(contact.point);
    if (target) hit(*target);
    AssetsManager::Release(Object());
}

void PhysicalProjectile::show_hit(Vec3 point) {
    SoundManager::PlaySound3D(point, hitSound);
    // The shot lets go of the trail first; from here on the trail ends by its own timer, and the
    // next shot gets another.
    if (move_vfx) std::exchange(move_vfx, nullptr)->OnHit();
    if (hitVfxKey.empty()) return;
    // The rotation is copied because the shot may have been released by the time the effect
    // arrives. The object is null when loading failed.
    AssetsManager::InstantiateAsync(hitVfxKey, Object().Position(),
                                    [rotation = Object().Rotation()](LoadResult, SceneObject* object) {
                                        if (object) object->SetRotation(rotation);
                                    });
}

void PhysicalProjectile::hit(CharacterBase& target) {
    damage.fromPosition = Object().Position();
    target.AddBeforeHitEffects(owner, damage);
    EffectDataList effects;
    // A shot without a shooter still hits, with an empty list of effects.
    if (owner) owner->GetRangeHitEffects(damage, effects);
    target.Hit(owner, damage, effects);
}
