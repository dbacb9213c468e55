#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "core/animations/position_animation.h"
#include "engine/sound/sound.h"
#include "levels/run/i_save_id.h"

class AIBossExecutioner;
class LevelAISpawner;

/// The executioner's hall. When he calls for help, the closed cell nearest to the player opens and its
/// prisoners attack. He may call again once they are dead; his own death opens all that are left.
class ExecutionerBossRoomController : public engine::Component, public ISaveId {
public:
    class Cell {
    public:
        void Open();
        bool IsOpened() const { return is_opened; }
        Vec3 Position() const { return openAnimation->TransformPosition(); }
        int AliveEnemies() const;

        void Describe(engine::Fields& fields);
        void Update();

    private:
        void release_prisoners();

        engine::Ref<engine::SceneObject> enemyGroup;
        std::unique_ptr<PositionAnimation> openAnimation =
            std::make_unique<PositionAnimation>();  // of its door
        bool is_opened = false;
        std::vector<engine::Ref<LevelAISpawner>> spawners;    // known once it is open
        std::vector<engine::Ref<LevelAISpawner>> unreleased;  // their enemy hasn't come yet
    };

    ExecutionerBossRoomController();
    ~ExecutionerBossRoomController() override;

    const std::vector<Cell>& Cells() const { return cells; }
    bool CanOpenCell() const;

    BinaryUnitType UnitType() const override { return BinaryUnitType::ExecutionerBossRoom; }
    bool Load(BinaryUnit& unit) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void saveState(BinaryUnit& unit) override;
    void on_level_action(std::string_view name);
    void open_nearest_cell();

    std::vector<Cell> cells;  // saved in this order
    engine::SoundId openSound;
    std::uint16_t bossInfoId = 800;

    engine::Ref<AIBossExecutioner> ai_boss;
    const Cell* last_opened_cell = nullptr;
    bool is_boss_dead = false;
};
