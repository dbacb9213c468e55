/*
 * Registers the components that levels use, passing the list on to the run, generation and object
 * groups and adding the executioner's hall itself.
 */
#include "levels/components.h"

#include "engine/templates/component_list.h"
#include "levels/bosses/executioner_boss_room_controller.h"
#include "levels/generation/components.h"
#include "levels/objects/components.h"
#include "levels/run/components.h"

void AddLevelComponents(engine::ComponentList& list) {
    AddRunComponents(list);
    AddGenerationComponents(list);
    list.Add<ExecutionerBossRoomController>();
    AddLevelObjectComponents(list);
}
