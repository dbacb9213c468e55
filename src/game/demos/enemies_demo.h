#pragma once

#include "game/demos/lent_things.h"
#include "levels/run/test_level.h"

namespace engine {
class GroundSurface;
}

/// A place to meet the enemies, with the dungeon's interface and a new hero with lent things. It is won when
/// its last enemy dies; a hero who falls rises again further back. Nothing of it is saved.
class EnemiesDemo : public TestLevel {
public:
    bool IsWon() const { return is_won; }
    int NumDeaths() const { return num_deaths; }

    /// However strong the hero is.
    std::uint64_t LevelDifficulty() const override { return 1; }
    void PlayerDied() override;
    void OnLevelEnd() override;
    Vec2 MinLevelPosition() const override { return mapFrom; }
    Vec2 MaxLevelPosition() const override { return mapTo; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    void loadInterface() override { Level::loadInterface(); }
    bool needsSaveGame() const override { return true; }
    void loadPlayer() override;
    void loadRun() override;
    /// He rises instead.
    void showEndWindow() override;

private:
    LentThings lent;
    engine::Ref<engine::GroundSurface> ground;
    std::uint16_t lastEnemy = 0;  // its kind
    Vec2 mapFrom{0}, mapTo{0};

    bool is_won = false;
    int num_deaths = 0;
};
