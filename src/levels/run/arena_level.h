#pragma once

#include <vector>

#include "engine/sound/sound.h"
#include "levels/level.h"

class AISpawner;

/// The ring of the town's arena. A fight begins with a countdown and ends when the player or all opponents
/// are dead; the next one begins in the same scene. Nothing of it is saved.
class ArenaLevel : public Level {
public:
    ArenaLevel();
    ~ArenaLevel() override;

    bool IsArenaLevel() const override { return true; }
    std::uint64_t LevelDifficulty() const override;
    std::uint64_t Experience() const override;

    void EnemyDied() override;
    void PlayerDied() override;
    void OnLevelEnd() override { event_end_level.Run(); }
    void Restart() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Destroyed() override;

protected:
    void loadPlayer() override;
    void loadRun() override;
    void onLevelLoad(SceneLoadType type) override;
    void showEndWindow() override;

private:
    void start_arena();
    void on_start_arena_callback();
    void end_fight(LevelState result);

    engine::SoundId winSound;
    std::vector<engine::Ref<AISpawner>> spawners;  // all but the first only for an unequal fight
    Vec3 player_start_point{0}, player_start_look{0, 0, 1};
    bool is_fight_running = false;  // only its first end counts
    GameEvent::EventConnections countdown_connection;
};
