#include "ai/components.h"

#include "engine/templates/component_list.h"

void AddAiComponents(engine::ComponentList&) {}
