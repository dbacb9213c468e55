#include "characters/components.h"

#include "engine/templates/component_list.h"

void AddCharacterComponents(engine::ComponentList&) {}
