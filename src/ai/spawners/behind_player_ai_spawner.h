#pragma once

#include <cstdint>

#include "ai/spawners/level_ai_spawner_base.h"

/// An ambush: after its trigger the enemy appears behind the player's back, as soon as there is room.
class BehindPlayerAISpawner : public LevelAISpawnerBase {
public:
    /// The player has died: unless its enemy is out already, it waits for the trigger again.
    void ResetTries();
    /// From now on the group says when to reset.
    void MarkAsPartOfGroup();
    void SetSpawnAngle(float degrees) { spawn_angle = degrees; }

    void Describe(engine::Fields& fields) override;
    void Started() override;
    void Update() override;

protected:
    bool getSpawnSettings(std::uint16_t info_id, SpawnSettings& settings) override;
    void onAISpawned(AIBase&) override {}

private:
    static constexpr float kTryDelay = 3;
    static constexpr std::int32_t kMaxTries = 10;

    float playerDistance = 2.5f;

    bool is_part_of_group = false;
    float spawn_angle = 0;  // from the player's back
    float try_timer = kTryDelay;
    std::int32_t tries = 0;  // that failed
};
