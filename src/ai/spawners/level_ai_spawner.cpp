#include "ai/spawners/level_ai_spawner.h"

#include "ai/controllers/ai_base.h"
#include "ai/spawners/spawn_place.h"
#include "engine/templates/fields.h"
#include "levels/level.h"
#include "town/quests/quest_manager.h"

void LevelAISpawner::Describe(engine::Fields& fields) {
    LevelAISpawnerBase::Describe(fields);
    fields("isDead", isDead);
    fields("randomDirection", randomDirection);
    fields("spawnByTrigger", spawnByTrigger);
}

void LevelAISpawner::Update() {
    if (!is_game_loaded() || (spawnByTrigger && !isTriggerEntered)) return;
    if (!SpawnPlace::IsPlayerNear(Object())) return;
    SetEnabled(false);
    if (!create() && Level::Instance()) Level::Instance()->DecTotalEnemyCount();
}

bool LevelAISpawner::getSpawnSettings(std::uint16_t, SpawnSettings& settings) {
    settings.Position = SpawnPlace::OnGround(Object());
    settings.Direction = randomDirection ? SpawnPlace::RandomDirection() : Object().Forward();
    return true;
}

void LevelAISpawner::onAISpawned(AIBase& ai) {
    if (!isDead) return;
    ai.LieDead();
    if (Level::Instance()) Level::Instance()->EnemyDied();  // which expects one from each spawner
}

bool QuestLevelAISpawner::create() {
    const Quest* quest = QuestManager::GetQuest(questName);
    return quest && quest->QuestState() == TaskQuestState::Running && LevelAISpawner::create();
}

void QuestLevelAISpawner::Describe(engine::Fields& fields) {
    LevelAISpawner::Describe(fields);
    fields("questName", questName);
}
