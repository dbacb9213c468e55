/*
 * Offers one call that registers the enemy components, demons included.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddEnemyComponents(engine::ComponentList& list);
