#pragma once

#include <optional>

#include "engine/drawing/lights.h"
#include "levels/generation/level_generator.h"
#include "levels/level.h"
#include "rules/balance/difficulty_manager.h"

class Door;

/// One run in a dungeon, from building it to its exit or the player's death. It holds the experience of the
/// kills until the end, and then pays the reward and opens the next points of the world map.
class DungeonLevel : public Level {
public:
    /// From a word of the data, in any case; the library for an unknown one.
    static DungeonLevelType GetLevelType(std::string_view text);

    bool IsArenaLevel() const override { return false; }

    bool IsGenerationComplete() const override { return levelGenerator->IsGenerationComplete(); }
    GameEvent::Event<>& EventGenerationComplete() override { return levelGenerator->EventComplete(); }
    std::int32_t GenerationSeed() const override { return levelGenerator->GenerationSeed(); }
    DungeonLevelType LevelType() const override { return levelGenerator->LevelType(); }
    Vec2 MinLevelPosition() const override { return levelGenerator->MinLevelPosition(); }
    Vec2 MaxLevelPosition() const override { return levelGenerator->MaxLevelPosition(); }

    std::uint64_t LevelDifficulty() const override;
    EnemyListsManager::Enemy GetNextEnemy(std::string_view enemy_key) override;
    std::int32_t TotalEnemyCount() const override { return total_enemy_count; }
    void IncTotalEnemyCount() override { ++total_enemy_count; }
    void DecTotalEnemyCount() override { --total_enemy_count; }
    std::int32_t TotalSecretsCount() const override { return total_secrets_count; }
    bool IsPlayerInBossArea() const override { return is_player_in_boss_area; }

    std::uint64_t Experience() const override { return current_experience; }
    void AddExperience(std::uint64_t experience) override;
    void AddExpToPlayerLevelUp() override;

    void EnemyDied() override;
    void PlayerDied() override;
    void OnPlayerResurrect() override;
    void OnShrineActivated() override;
    void OnLevelEnd() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

protected:
    void loadRun() override;
    void generateLevel() override { levelGenerator->Generate(); }
    void generateLevel(std::int32_t seed) override { levelGenerator->Generate(seed); }
    void onNewLevelGenerationComplete() override;
    void onSavedLevelObjectsLoaded() override;
    void onLevelLoad(SceneLoadType type) override;
    void saveOwnValues(DataStream& stream) const override { stream.WriteUInt64(current_experience); }
    bool loadOwnValues(DataStream& stream) override { return stream.ReadUInt64(current_experience); }
    void showEndWindow() override;

private:
    void set_up_light();
    void count_enemies_and_secrets();
    void put_key_for(const Door& door);
    void keep_player_on_ground();

    std::uint16_t defaultLevel = 2;  // when the program starts in this scene
    engine::Ref<engine::Atmosphere> dungeonProfile, dayProfile;

    std::optional<LevelGenerator> levelGenerator;
    DifficultyManager::DifficultyParameters difficulty_parameters;
    std::uint64_t current_experience = 0;
    std::int32_t total_enemy_count = 0, total_secrets_count = 0;
    bool is_player_in_boss_area = false;
    bool was_ads_shown = false;
};
