#pragma once

#include <vector>

#include "ai/spawners/behind_player_ai_spawner.h"
#include "core/texts/ranges.h"

/// An ambush from all sides: the spawners below it bring their enemies in a ring around the player, one after
/// the other.
class AroundPlayerAISpawnerGroup : public TriggeredObject {
public:
    void OnTrigger() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    struct Member {
        engine::Ref<BehindPlayerAISpawner> spawner;
        float delay = 0;  // seconds left
        bool is_triggered = false;
    };

    void on_player_die();

    RangeFloat spawnDelay;

    std::vector<Member> members;
    bool is_trigger_entered = false;
};
