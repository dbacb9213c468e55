/*
 * Enters the components that level pieces and layout templates carry in the given list; a new one
 * has to be added here.
 */
#include "levels/generation/components.h"

#include "engine/templates/component_list.h"
#include "levels/generation/cell_links.h"
#include "levels/generation/enemy_spawner_list.h"
#include "levels/generation/node_selectors.h"

void AddGenerationComponents(engine::ComponentList& list) {
    list.Add<LinkCell, LinkCellLinks, StartEndCell, StartEndCellLinks, EnemySpawnerList>();
    list.Add<SimpleNodeSelector, RandomNodeSelector, SectionScheme>();
}
