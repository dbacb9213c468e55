/*
 * Adds the dungeon map, the hero's arrow and the GUIMap types to the caller's list.
 */
#include "gui/map/components.h"

#include "engine/templates/component_list.h"
#include "gui/map/game_map.h"
#include "gui/map/gui_map_level.h"

void AddMapComponents(engine::ComponentList& list) {
    list.Add<GameMap, PlayerMapDirection, GUIMapLevel, GUIMapPoint, GUIMapImage>();
}
