#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/component.h"

class AIBase;
class RatBossAI;
class RatPipeSpawner;

/// Makes the pipes on one side of the rat boss's hall spit when the boss says so. Both sides share their
/// limits: three rats at a time, twelve in all.
class RatBossRatPipeSpawnController : public engine::Component {
public:
    enum class SpawnSide { Left, Right };

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    enum class Rat { Initial, Later };

    void on_level_event(std::string_view name);
    bool has_living_boss() const;
    void try_spawn(Rat rat);
    RatPipeSpawner* draw_pipe() const;
    void on_rat_spawned(AIBase& rat);

    SpawnSide side = SpawnSide::Left;
    std::vector<engine::Ref<RatPipeSpawner>> pipes;
    float spawnCheckInterval = 1;  // seconds

    engine::Ref<RatBossAI> boss;
    bool is_spawn_active = false;
    float spawn_timer = 0;
};
