#include "ai/enemies/rat_boss/components.h"

#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "ai/enemies/rat_boss/rat_boss_gas_damage_zone.h"
#include "ai/enemies/rat_boss/rat_boss_gas_side_controller.h"
#include "ai/enemies/rat_boss/rat_boss_rat_pipe_spawn_controller.h"
#include "ai/enemies/rat_boss/rat_boss_room_controller.h"
#include "ai/enemies/rat_boss/rat_pipe_spawner.h"
#include "engine/templates/component_list.h"

void AddRatBossComponents(engine::ComponentList& list) {
    list.Add<RatBossAI, RatBossRoomController>();
    list.Add<RatPipeSpawner, RatBossRatPipeSpawnController>();
    list.Add<RatBossGasSideController, RatBossGasDamageZone>();
}
