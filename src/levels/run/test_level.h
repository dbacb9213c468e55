#pragma once

#include <string>

#include "levels/level.h"

/// A level for scenes that are made to try something out: nothing is generated, and the player is taken as he
/// is. Its enemies are as strong as he.
class TestLevel : public Level {
public:
    bool IsArenaLevel() const override { return false; }
    std::uint64_t LevelDifficulty() const override;
    EnemyListsManager::Enemy GetNextEnemy(std::string_view enemy_key) override;
    void PlayerDied() override {}
    void OnLevelEnd() override {}

    void SetEnemyList(std::string_view name) { enemyList = name; }

    void Describe(engine::Fields& fields) override;

protected:
    void loadInterface() override;
    bool needsSaveGame() const override { return false; }
    void loadPlayer() override {}
    /// A saved run belongs to a dungeon; it is left alone.
    void loadRun() override { GenerateNew(); }

private:
    std::string enemyList = "enemy_list_1";
};
