#include "levels/components.h"

#include "engine/templates/component_list.h"
#include "levels/bosses/executioner_boss_room_controller.h"
#include "levels/generation/cell_links.h"
#include "levels/generation/enemy_spawner_list.h"
#include "levels/generation/node_selectors.h"
#include "levels/objects/components.h"
#include "levels/run/arena_level.h"
#include "levels/run/dungeon_level.h"
#include "levels/run/test_level.h"

void AddLevelComponents(engine::ComponentList& list) {
    list.Add<DungeonLevel, ArenaLevel, TestLevel>();
    list.Add<LinkCell, LinkCellLinks, StartEndCell, StartEndCellLinks, EnemySpawnerList>();
    list.Add<SimpleNodeSelector, RandomNodeSelector, SectionScheme>();
    list.Add<ExecutionerBossRoomController>();
    AddLevelObjectComponents(list);
}
