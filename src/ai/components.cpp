/*
 * Registers the AI components with a list by passing it to the enemy and spawner registrations.
 */
#include "ai/components.h"

#include "ai/enemies/components.h"
#include "ai/spawners/components.h"
#include "engine/templates/component_list.h"

void AddAiComponents(engine::ComponentList& list) {
    AddEnemyComponents(list);
    AddSpawnerComponents(list);
}
