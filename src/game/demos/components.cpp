#include "game/demos/components.h"

#include "engine/templates/component_list.h"
#include "game/demos/enemies_demo.h"
#include "game/demos/fight_demo.h"
#include "game/demos/showroom.h"

void AddDemoComponents(engine::ComponentList& list) {
    list.Add<Stroller, WindowOpener, Mannequin>();
    list.Add<FightDemo, SparringMind, EnemiesDemo>();
}
