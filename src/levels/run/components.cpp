#include "levels/run/components.h"

#include "engine/templates/component_list.h"
#include "levels/run/arena_level.h"
#include "levels/run/dungeon_level.h"
#include "levels/run/test_level.h"

void AddRunComponents(engine::ComponentList& list) {
    list.Add<DungeonLevel, ArenaLevel, TestLevel>();
}
