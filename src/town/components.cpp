#include "town/components.h"

#include "engine/templates/component_list.h"
#include "town/anvil_sparks.h"
#include "town/arena/arena_crowd.h"
#include "town/feasts/snowman.h"
#include "town/feasts/town_decoration.h"
#include "town/town_building.h"

void AddTownComponents(engine::ComponentList& list) {
    list.Add<TownBuilding, TownDecoration, Snowman, AnvilSparks>();
    list.Add<Spectators, CrowdMurmur>();
}
