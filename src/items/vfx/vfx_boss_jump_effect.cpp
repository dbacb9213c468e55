/*
 * Places a mark where the boss will land and an effect when he does. The mark may arrive after it
 * was asked for, so a flag records whether it is still wanted.
 */
#include "items/vfx/vfx_boss_jump_effect.h"

#include <limits>
#include <utility>

using engine::SceneObject;

bool VFXBossJumpEffect::is_shown() const {
    return radius > std::numeric_limits<float>::epsilon();
}

void VFXBossJumpEffect::SpawnTelegraph(Vec3 landing_point) {
    DestroyTelegraph();
    if (!is_shown()) return;
    is_telegraph_active = true;
    AssetsManager::InstantiateFor(*this, "VFX/RatBossTarget", landing_point, [this](SceneObject& mark) {
        // The mark was cancelled while it was loading, so it goes straight back and isn't kept.
        if (!is_telegraph_active) return AssetsManager::Release(mark);
        // Two requests in a row can both arrive; only the latest mark stays.
        if (landing_telegraph) AssetsManager::Release(*landing_telegraph);
        landing_telegraph = mark;
    });
}

void VFXBossJumpEffect::DestroyTelegraph() {
    is_telegraph_active = false;
    if (SceneObject* const mark = std::exchange(landing_telegraph, nullptr)) AssetsManager::Release(*mark);
}

void VFXBossJumpEffect::SpawnLandingVfx(Vec3 landing_point) const {
    if (is_shown()) AssetsManager::InstantiateAsync("VFX/RatBossGround", landing_point);
}
