#pragma once

#include "core/assets/assets_manager.h"
#include "engine/drawing/particles.h"

class Projectile;

/// The trail of a shot. It follows the shot, and after the impact it fades where it is.
class ProjectileMoveVFX : public AssetsBase {
public:
    void OnShoot(Projectile& projectile);
    void OnHit();

    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    engine::Ref<engine::Particles> particles;
    float lifeTime = 5;  // seconds after the impact
    bool is_timer_off = true;
    float timer = 0;
};
