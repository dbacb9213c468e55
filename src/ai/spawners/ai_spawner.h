#pragma once

#include <cstdint>
#include <vector>

#include "ai/spawners/player_trigger.h"
#include "core/texts/ranges.h"

/// Places an enemy of a kind that it names itself. The level neither counts nor saves it.
class AISpawner : public TriggeredObject {
public:
    enum class SpawnMode { OnLevelLoad, InRadius, OnTriggerEnter, Manual };

    /// Now, whatever the mode. Only a manual spawner is still there afterwards.
    void Spawn();
    void OnTrigger() override { is_trigger_entered = true; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    bool is_due() const;
    void create();

    SpawnMode spawnMode = SpawnMode::OnLevelLoad;
    bool isDead = false;  // a corpse with its loot
    bool randomDirection = true;
    RangeInt characterLevelModifier;
    std::vector<std::uint16_t> infos;
    bool autoCharacterId = true;
    std::uint16_t characterId = 0;

    bool is_trigger_entered = false;
};
