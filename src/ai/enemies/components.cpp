#include "ai/enemies/components.h"

#include "ai/enemies/boss_executioner_ai.h"
#include "ai/enemies/christmas_undead_ai.h"
#include "ai/enemies/demon_ai.h"
#include "ai/enemies/demon_bat_ai.h"
#include "ai/enemies/demon_minion_ai.h"
#include "ai/enemies/hell_dog_ai.h"
#include "ai/enemies/rat_ai.h"
#include "ai/enemies/rat_boss/components.h"
#include "ai/enemies/spider_ai.h"
#include "engine/templates/component_list.h"

void AddEnemyComponents(engine::ComponentList& list) {
    list.Add<HumanAI, BossExecutionerAI>();
    list.Add<UndeadAI, ChristmasUndeadAI, InCageUndeadAI>();
    list.Add<RatAI, SpiderAI>();
    list.Add<HellDogAI, DemonAI, DemonMinionAI, DemonBatAI, FlyBeastAnimationEventsHandler>();
    AddRatBossComponents(list);
}
