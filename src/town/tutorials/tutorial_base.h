#pragma once

#include "core/save/binary_unit.h"
#include "events/event.h"
#include "rules/scene_load_type.h"
#include "town/tutorials/tutorial_type.h"

/// With this the record of each lesson begins.
struct SavedTutorial {
    std::uint16_t type = 0, state = 0;

    bool List(const auto& save) { return save(type, state); }
};

/// A lesson: it shows hints, waits until the player does what they say, and opens the game's locks one by
/// one. The lessons themselves steer HUD and windows, so they stand in windows/lessons/.
class TutorialBase {
public:
    explicit TutorialBase(TutorialType lesson) : type(lesson) {}
    virtual ~TutorialBase() = default;

    TutorialType Type() const { return type; }
    TutorialState State() const { return state; }
    GameEvent::Event<TutorialBase*>& EventDone() { return event_done; }

    virtual void Start();
    /// Each frame while it runs.
    virtual void Update() {}
    /// Also for one that never ran. It saves.
    virtual void Done();
    /// As if it had never been started.
    void ClearState();

    virtual void Save(BinaryUnit& unit) const;
    /// From the start of its record. Every scene with the hero reads it again.
    virtual bool Load(BinaryUnit& unit);

protected:
    /// For each scene while it runs. A lesson of the dungeon that is left behind begins anew next time.
    virtual void onSceneLoaded(SceneLoadType scene) = 0;
    /// Connects to the scene that is there.
    virtual void init() {}
    /// Takes back what `init` and the stages have done. That scene may be gone by now.
    virtual void clearState() {}

    /// Runs `init`, after a `clearState` when it had run before.
    void set_up();
    static bool is_dungeon(SceneLoadType scene) {
        return scene == SceneLoadType::NewDungeon || scene == SceneLoadType::SavedDungeon;
    }
    bool isInit() const { return is_init; }
    void tear_down();

    GameEvent::EventConnections connections;  // they end with the set-up

private:
    void follow_scenes();

    TutorialType type;
    TutorialState state = TutorialState::None;
    bool is_init = false;
    GameEvent::EventConnections scene_loaded_connection;
    GameEvent::EventInvoker<TutorialBase*> event_done;
};
