#pragma once

#include <string>

#include "ai/spawners/level_ai_spawner_base.h"

/// The dungeon's usual spawner: its enemy appears on the spot when the player comes near.
class LevelAISpawner : public LevelAISpawnerBase {
public:
    void Describe(engine::Fields& fields) override;
    void Update() override;

protected:
    bool getSpawnSettings(std::uint16_t info_id, SpawnSettings& settings) override;
    void onAISpawned(AIBase& ai) override;

private:
    bool isDead = false;  // a corpse with its loot
    bool randomDirection = true;
    bool spawnByTrigger = false;  // it waits for a trigger as well
};

/// Its enemy is there only while a quest runs.
class QuestLevelAISpawner : public LevelAISpawner {
public:
    bool create() override;

    void Describe(engine::Fields& fields) override;

private:
    std::string questName;
};
