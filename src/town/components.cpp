#include "town/components.h"

#include "engine/templates/component_list.h"

void AddTownComponents(engine::ComponentList&) {}
