/*
 * Registers the item classes with the engine's component list, together with the bone helpers of
 * clothes and the tooltip.
 */
#include "items/objects/components.h"

#include "engine/templates/component_list.h"
#include "items/objects/item_tooltip.h"
#include "items/objects/pants.h"

void AddItemObjectComponents(engine::ComponentList& list) {
    list.Add<Item, Clothes, Pants, Shield, Weapon>();
    list.Add<HumanClothesBonesHelper, SimpleAIClothesBonesHelper>();
    list.Add<ItemTooltip>();
}
