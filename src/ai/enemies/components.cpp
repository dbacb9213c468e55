/*
 * Registers the human, undead, rat and spider enemies with the component list, then passes the
 * same list on for the demons and the rat boss.
 */
#include "ai/enemies/components.h"

#include "ai/enemies/boss_executioner_ai.h"
#include "ai/enemies/christmas_undead_ai.h"
#include "ai/enemies/demons/components.h"
#include "ai/enemies/rat_ai.h"
#include "ai/enemies/rat_boss/components.h"
#include "ai/enemies/spider_ai.h"
#include "engine/templates/component_list.h"

void AddEnemyComponents(engine::ComponentList& list) {
    list.Add<HumanAI, BossExecutionerAI>();
    list.Add<UndeadAI, ChristmasUndeadAI, InCageUndeadAI>();
    list.Add<RatAI, SpiderAI>();
    AddDemonComponents(list);
    AddRatBossComponents(list);
}
