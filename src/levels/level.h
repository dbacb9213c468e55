#pragma once

#include <cstdint>

#include "core/save/binary_unit.h"
#include "engine/scene/component.h"
#include "events/event.h"
#include "rules/game_state.h"

class Item;
class Player;

/// The place where the player fights: a dungeon or the arena.
/// Placeholder: an empty dungeon that is complete at once, and no scene has one.
class Level : public engine::Component {
public:
    enum class LevelState { Loading, InProgress, Win, Lose };

    /// Null in the town and in the menus.
    static Level* Instance() { return instance; }
    static bool IsDungeon() { return GameState::IsDungeon(); }

    LevelState levelState = LevelState::Loading;

    /// A new run, or the saved one.
    void GenerateNew() {}
    virtual void Save(BinaryUnit&) {}
    virtual bool Load(BinaryUnit&) { return false; }

    virtual bool IsGenerationComplete() const { return true; }
    GameEvent::Event<>& EventGenerationComplete() { return event_generation_complete; }

    virtual bool IsArenaLevel() const { return false; }
    virtual void Restart() {}
    virtual void AddExperience(std::uint64_t) {}
    virtual void OnPlayerResurrect() { levelState = LevelState::InProgress; }
    virtual void OnShrineActivated() {}
    /// Things that lie around are saved with the run.
    void AddDroppedItem(Item&) {}
    void RemoveDroppedItem(Item&) {}
    /// A shield that was knocked out of his hand comes back to him.
    void RestoreLostPlayerItems(Player&) {}

    void Created() override {
        instance = this;
        GameState::SetDungeon(!IsArenaLevel());
    }
    void Destroyed() override {
        if (instance == this) GameState::SetDungeon(false);
    }

protected:
    GameEvent::EventInvoker<> event_generation_complete;

private:
    static inline engine::Ref<Level> instance;
};
