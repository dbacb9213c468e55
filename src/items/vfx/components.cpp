/*
 * Registers projectiles, their trails and the effects that end by themselves with the engine's
 * component list.
 */
#include "items/vfx/components.h"

#include "engine/templates/component_list.h"
#include "items/vfx/projectile.h"
#include "items/vfx/vfx_destroyer.h"
#include "items/vfx/vfx_fading_effect.h"

void AddVfxComponents(engine::ComponentList& list) {
    list.Add<PhysicalProjectile, ProjectileMoveVFX, VFXDestroyer, VFXTextEffect, VFXSpritesEffect>();
}
