#pragma once

#include <vector>

#include "ai/spawners/level_ai_spawner_base.h"
#include "core/save/saved_values.h"
#include "core/texts/ranges.h"
#include "events/event.h"

/// A pipe that flings rats into the room. With a trigger volume it sends a wave after the player who has
/// passed it; in the rat boss's hall it is told when to spit.
class RatPipeSpawner : public LevelAISpawnerBase {
public:
    /// One rat now, and the pipe stays switched on. False when it can't even ask for one.
    bool SpawnRat();
    GameEvent::Event<RatPipeSpawner*, AIBase*>& EventRatSpawned() { return event_rat_spawned; }
    GameEvent::Event<RatPipeSpawner*>& EventRatSpawnFailed() { return event_rat_spawn_failed; }

    /// The size of its first wave, drawn once.
    std::int32_t PresumptiveEnemyCount() override;
    /// It has sent all its waves, and all their rats are dead.
    bool IsSpawnedAIDead() const override;
    /// It watches its own volume instead.
    void OnTrigger() override {}
    void Save(BinaryUnit& unit) override;
    bool Load(BinaryUnit& unit) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;
    void TriggerEntered(engine::Collider& other) override;
    void TriggerLeft(engine::Collider& other) override;

protected:
    bool getSpawnSettings(std::uint16_t info_id, SpawnSettings& settings) override;
    void onAISpawned(AIBase& ai) override;
    void onAISpawnFailed(LoadResult) override { event_rat_spawn_failed.Run(this); }

private:
    bool list_values(const auto& save, SavedList<std::int32_t, bool>& rats);
    void end_wave(float next_timer);

    RangeInt ratSpawnRange;                       // rats in a wave
    float spawnInterval = 0.4f;                   // seconds between them
    engine::Ref<engine::SceneObject> spawnPoint;  // the mouth; without one they fly straight up
    float forwardForce = 5, upForce = 4;          // metres a second
    float gravity = 20;
    float landAngleSpread = 40;  // degrees
    bool autoAgro = true;

    engine::Ref<engine::Collider> cached_collider;  // the player's, while he is inside
    bool triggered = false;                         // a wave is running
    std::int32_t spawned_rats = 0, rat_amount_to_spawn = 0;
    std::int32_t currentTriggerCount = 0;  // waves that are over
    std::int32_t presumptiveEnemyCount = -1;
    float timer = 0;  // seconds since the last rat
    Vec3 land_direction{0};
    std::vector<engine::Ref<AIBase>> all_spawned_rats;

    GameEvent::EventInvoker<RatPipeSpawner*, AIBase*> event_rat_spawned;
    GameEvent::EventInvoker<RatPipeSpawner*> event_rat_spawn_failed;
};
