#include "ai/spawners/components.h"

#include "ai/spawners/ai_spawner.h"
#include "ai/spawners/ai_trigger.h"
#include "ai/spawners/around_player_ai_spawner_group.h"
#include "ai/spawners/level_ai_spawner.h"
#include "ai/spawners/level_item_spawner.h"
#include "engine/templates/component_list.h"

void AddSpawnerComponents(engine::ComponentList& list) {
    list.Add<PlayerTrigger, AITrigger>();
    list.Add<AISpawner, LevelAISpawner, QuestLevelAISpawner, LevelItemSpawner>();
    list.Add<BehindPlayerAISpawner, AroundPlayerAISpawnerGroup>();
}
