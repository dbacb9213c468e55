/*
 * Keeps a trail attached during the flight and lets it run out after the impact. The timer stands
 * still until the hit, so a long flight can't use up the trail's life.
 */
#include "items/vfx/projectile_move_vfx.h"

#include "engine/scene/clock.h"
#include "items/vfx/projectile.h"

void ProjectileMoveVFX::Describe(engine::Fields& fields) {
    fields("particles", particles);
    fields("lifeTime", lifeTime);
}

void ProjectileMoveVFX::OnShoot(Projectile& projectile) {
    Object().AttachTo(projectile.Object());
    if (particles) particles->Play();
    is_timer_off = true;
}

void ProjectileMoveVFX::OnHit() {
    timer = 0;
    is_timer_off = false;
    // Detached so that it stays at the impact when the shot is released.
    Object().SetParent(nullptr);
    if (particles) particles->Stop();
}

void ProjectileMoveVFX::Update() {
    if (is_timer_off) return;
    timer += engine::Clock::Delta();
    if (timer > lifeTime) AssetsManager::Release(Object());
}
