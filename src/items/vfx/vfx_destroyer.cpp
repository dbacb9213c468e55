/*
 * Counts time from each enabling and releases the object once its life is exceeded.
 */
#include "items/vfx/vfx_destroyer.h"

#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

void VFXDestroyer::Describe(engine::Fields& fields) {
    fields("lifeTime", lifeTime);
}

void VFXDestroyer::Update() {
    timer += engine::Clock::Delta();
    if (timer > lifeTime) AssetsManager::Release(Object());
}
