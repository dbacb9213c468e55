#include "items/components.h"

#include "engine/templates/component_list.h"
#include "items/objects/item_tooltip.h"
#include "items/objects/pants.h"
#include "items/vfx/projectile.h"
#include "items/vfx/vfx_destroyer.h"
#include "items/vfx/vfx_fading_effect.h"

void AddItemComponents(engine::ComponentList& list) {
    list.Add<Item, Clothes, Pants, Shield, Weapon>();
    list.Add<HumanClothesBonesHelper, SimpleAIClothesBonesHelper>();
    list.Add<PhysicalProjectile, ProjectileMoveVFX, VFXDestroyer, VFXTextEffect, VFXSpritesEffect>();
    list.Add<ItemTooltip>();
}
