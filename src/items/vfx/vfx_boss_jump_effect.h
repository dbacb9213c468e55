#pragma once

#include "core/assets/assets_manager.h"

/// Warns of where the rat boss will land, and shows how he does. A boss without a landing radius shows
/// nothing.
class VFXBossJumpEffect : public engine::Tracked {
public:
    explicit VFXBossJumpEffect(float landing_radius) : radius(landing_radius) {}

    void SpawnTelegraph(Vec3 landing_point);
    void DestroyTelegraph();
    void SpawnLandingVfx(Vec3 landing_point) const;

private:
    bool is_shown() const;

    float radius;  // metres
    engine::Ref<engine::SceneObject> landing_telegraph;
    bool is_telegraph_active = false;
};
