#pragma once

#include <cstdint>
#include <string>

#include "ai/spawners/player_trigger.h"
#include "core/assets/assets_manager.h"
#include "core/engine_types.h"

class AIBase;
class BinaryUnit;
namespace EnemyListsManager {
class EnemyList;
}

/// Places an enemy that the level draws from its enemy list. A saved run remembers whether that enemy died.
class LevelAISpawnerBase : public TriggeredObject {
public:
    struct SpawnSettings {
        Vec3 Position{0};
        Vec3 Direction{0};
    };

    /// Whether the level can expect enemies from it, and how many.
    bool CanSpawn(const EnemyListsManager::EnemyList& list) const;
    virtual std::int32_t PresumptiveEnemyCount() { return 1; }

    /// The level's generator has left out the branch on which it hangs.
    void SetUnused() { is_used = false; }
    bool IsUsed() const { return is_used; }
    void SetDead() { is_dead = true; }

    std::uint16_t CharacterId() const { return characterId; }
    bool IsAISpawned() const { return spawned_ai.Get(); }
    virtual bool IsSpawnedAIDead() const;

    /// Asks for the enemy; false when it has no place for one now.
    virtual bool create();
    void OnTrigger() override { isTriggerEntered = true; }

    /// The payload of its unit `LevelAiSpawner`.
    virtual void Save(BinaryUnit& unit);
    virtual bool Load(BinaryUnit& unit);

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    /// Before the saved run is read, a spawner does not know whether its enemy is dead.
    static bool is_game_loaded();

    virtual bool getSpawnSettings(std::uint16_t info_id, SpawnSettings& settings) = 0;
    /// The enemy stands in its place and has not thought yet.
    virtual void onAISpawned(AIBase& ai) = 0;
    virtual void onAISpawnFailed(LoadResult) {}

    std::string enemyKey = "enemy_1";
    bool autoCharacterId = true;
    std::uint16_t characterId = 0;
    bool disabledAfterSpawn = true;
    std::int32_t triggerCounts = 1;  // waves of a pipe

    bool isTriggerEntered = false;

private:
    bool is_dead = false;
    bool is_used = true;
    engine::Ref<AIBase> spawned_ai;
};
