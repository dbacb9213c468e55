/*
 * Registers the components that handle HUD keys and object selection.
 */
#include "gui/input/components.h"

#include "engine/templates/component_list.h"
#include "gui/input/hud_keys.h"
#include "gui/input/object_selector.h"

void AddInputComponents(engine::ComponentList& list) {
    list.Add<HudKeys, ObjectSelector>();
}
