#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/save/binary_unit.h"
#include "engine/scene/component.h"
#include "engine/templates/scenes.h"
#include "events/event.h"
#include "rules/dungeon_level_type.h"
#include "rules/game_state.h"

class Item;
namespace EnemyListsManager {
struct Enemy;
}

/// The place where the player fights: a dungeon or the arena. Everybody asks it how hard it is and tells it
/// who has died; it lets the enemies think, and it is what the save game keeps of a run. Its kinds are in
/// run/.
class Level : public engine::Component {
public:
    enum class LevelState : std::uint8_t { Loading, InProgress, Win, Lose };
    static constexpr float kDeathWindowAfterDeathDelay = 3;  // seconds

    /// Null in the town and in the menus.
    static Level* Instance() { return instance; }
    static bool IsDungeon() { return GameState::IsDungeon(); }
    static bool IsArena() { return instance && instance->IsArenaLevel(); }
    static bool IsTown() { return !instance; }

    LevelState State() const { return levelState; }
    virtual bool IsArenaLevel() const = 0;

    /// A new run.
    void GenerateNew();
    /// Only a run in progress is more than its state.
    virtual void Save(BinaryUnit& unit) const;
    /// Builds the saved run again. False when it can't; nothing has been built then.
    virtual bool Load(BinaryUnit& unit);

    /// The event runs once, and only for a level that wasn't complete from the start.
    virtual bool IsGenerationComplete() const { return true; }
    virtual GameEvent::Event<>& EventGenerationComplete();
    virtual std::int32_t GenerationSeed() const { return 0; }
    virtual DungeonLevelType LevelType() const { return DungeonLevelType::SecretLibrary; }
    // The corners of its ground plan, x and z.
    virtual Vec2 MinLevelPosition() const { return {0, 0}; }
    virtual Vec2 MaxLevelPosition() const { return {0, 0}; }

    /// The level of its enemies.
    virtual std::uint64_t LevelDifficulty() const = 0;
    /// Draws one of a type from its enemy list. His id is 0 when there is none.
    virtual EnemyListsManager::Enemy GetNextEnemy(std::string_view enemy_key);
    /// Those that have come and those that are expected.
    virtual std::int32_t TotalEnemyCount() const { return 0; }
    virtual void IncTotalEnemyCount() {}
    virtual void DecTotalEnemyCount() {}
    std::int32_t DeadEnemyCount() const { return dead_enemy_count; }
    virtual std::int32_t TotalSecretsCount() const { return 0; }
    virtual bool IsPlayerInBossArea() const { return false; }

    /// The level holds it for the player until its end.
    virtual std::uint64_t Experience() const { return 0; }
    virtual void AddExperience(std::uint64_t) {}
    /// Hands over as much of it as he needs for his next level.
    virtual void AddExpToPlayerLevelUp() {}

    virtual void EnemyDied() { ++dead_enemy_count; }
    virtual void PlayerDied() = 0;
    virtual void OnPlayerResurrect() { levelState = LevelState::InProgress; }
    virtual void OnShrineActivated() {}
    /// He has finished it.
    virtual void OnLevelEnd() = 0;
    GameEvent::Event<>& EventEndLevel() { return event_end_level; }
    virtual void Restart() {}

    /// Things that lie around are saved with the run.
    void AddDroppedItem(Item& item);
    void RemoveDroppedItem(Item& item);
    void ReleaseDroppedItems();
    /// What was knocked out of his hands comes back to him.
    void RestoreLostPlayerItems();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;
    void LateUpdate() override;
    void Destroyed() override;

protected:
    Level();
    ~Level() override;

    // The stations of its start, in their order. A level in the program's first scene waits for the save game
    // before it loads the player.
    virtual void loadInterface();
    virtual bool needsSaveGame() const { return true; }
    virtual void loadPlayer();
    virtual void loadRun();
    virtual void generateLevel() {}
    virtual void generateLevel(std::int32_t /*seed*/) {}
    virtual void onNewLevelGenerationComplete();
    virtual void onSavedLevelObjectsLoaded() {}
    /// It can be seen and played.
    virtual void onLevelLoad(SceneLoadType type);

    /// What a kind of level keeps behind the values of all levels. A failed read must change nothing.
    virtual void saveOwnValues(DataStream&) const {}
    virtual bool loadOwnValues(DataStream&) { return true; }

    /// The fight is over; the player gets a moment to see how, then `showEndWindow` is called.
    void showEndWindowLater() { end_window_timer = kDeathWindowAfterDeathDelay; }
    void cancelEndWindow() { end_window_timer.reset(); }
    virtual void showEndWindow() {}

    LevelState levelState = LevelState::Loading;
    GameEvent::EventInvoker<> event_end_level;

private:
    void stop_waiting_for_save();
    bool is_ready();
    bool is_gui_ready();
    void update_end_window();

    // In run/level_save.cpp.
    void save_level_objects(BinaryUnit& unit) const;
    void load_level_objects();
    bool load_dropped_item(BinaryUnit& unit);

    static inline engine::Ref<Level> instance;

    std::string ambientSound;  // music
    std::optional<engine::SceneLoad> gui_loading;
    bool waits_for_save = false;
    bool is_loading = false;  // being built or restored
    SceneLoadType load_type = SceneLoadType::NewDungeon;
    BinaryUnit level_data;  // the run that is being restored
    GameEvent::EventConnections generation_connections;

    std::vector<engine::Ref<Item>> dropped_items;
    std::vector<const BinaryUnit*> awaited_items;  // in `level_data`: restored, and still on their way
    std::int32_t dead_enemy_count = 0;
    std::optional<float> end_window_timer;  // seconds
};
