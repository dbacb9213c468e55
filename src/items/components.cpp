#include "items/components.h"

#include "engine/templates/component_list.h"
#include "items/objects/components.h"
#include "items/vfx/components.h"

void AddItemComponents(engine::ComponentList& list) {
    AddItemObjectComponents(list);
    AddVfxComponents(list);
}
