#include "levels/components.h"

#include "engine/templates/component_list.h"

void AddLevelComponents(engine::ComponentList&) {}
