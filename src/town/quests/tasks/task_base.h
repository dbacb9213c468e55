#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/save/binary_unit.h"
#include "events/event.h"
#include "rules/reward.h"
#include "rules/scene_load_type.h"

/// Where a quest or one of its tasks stands. The numbers are those in the save game.
enum class TaskQuestState : std::int32_t { None, Running, Done, Fail };

/// One step of a quest. It listens to one kind of event and ends itself. The kinds are listed in
/// task_kinds.cpp.
class TaskBase {
public:
    /// Throws an AssetLoadException for an unknown type.
    static std::unique_ptr<TaskBase> CreateTask(std::string_view type);
    virtual ~TaskBase() = default;

    /// The element "Task". Throws an AssetLoadException.
    virtual void Load(const XmlNode& element);
    virtual std::string Title() const;
    TaskQuestState TaskState() const { return state; }
    /// Also when it fails.
    GameEvent::Event<>& EventDone() { return event_done; }

    virtual void StartTask();
    /// Pays its reward.
    virtual void Done();
    void Fail();
    void ClearState();
    /// One that was read from the save game listens again from here on, if the scene is one for it.
    void OnSceneLoad(SceneLoadType scene);

    /// Behind the records of the tasks before it.
    virtual void Save(BinaryUnit& unit) const;
    virtual bool Load(BinaryUnit& unit);

    enum class Scenes { Any, Town, Dungeon, NotTown };

protected:
    explicit TaskBase(Scenes resumed_in = Scenes::Any) : scenes(resumed_in) {}

    /// Connects to what it waits for; all of that ends with the task. False when it can't yet.
    virtual bool init() { return true; }
    /// For each scene that a running task meets.
    virtual void onSceneLoad(SceneLoadType) {}
    /// It no longer runs: takes back what it has shown.
    virtual void onStop() {}

    std::string title_key;
    GameEvent::EventConnections connections;

private:
    void listen();
    void set_state(TaskQuestState new_state);

    Scenes scenes;
    Reward reward;
    TaskQuestState state = TaskQuestState::None;
    bool is_inited = false;
    bool is_restored = false;
    GameEvent::EventInvoker<> event_done;
};

/// A task that shows the way: by attention marks in the scene, and by points of the world map.
class MarkedTaskBase : public TaskBase {
public:
    using TaskBase::Load;
    void Load(const XmlNode& element) override;
    void StartTask() override;

protected:
    using TaskBase::TaskBase;
    void onSceneLoad(SceneLoadType scene) override;
    void onStop() override { show_marks(false); }
    void show_marks(bool shown) const;

private:
    std::vector<std::string> mark_keys;
    std::vector<std::uint16_t> map_level_marks;
};

/// A task that wants something so many times.
class CountedTask : public TaskBase {
public:
    void Load(const XmlNode& element) override;
    /// "Open 5 chests [2/5]"
    std::string Title() const override;
    void StartTask() override;
    void Done() override;
    void Save(BinaryUnit& unit) const override;
    bool Load(BinaryUnit& unit) override;

protected:
    using TaskBase::TaskBase;
    void incCount(std::uint8_t amount = 1);

private:
    std::uint8_t task_count = 0;
    std::uint8_t count = 0;
};
