#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "items/query_list.h"
#include "rules/building_type.h"
#include "town/quests/quest_condition.h"
#include "town/quests/tasks/task_base.h"

enum class QuestType : std::int32_t { Common, DailyRequired, DailyRandom };
/// What a quest is about, as bits: two daily quests never share one.
enum class QuestTag : std::int32_t { FindItem = 1, Arena = 2 };

/// A small goal: it is done when all its tasks are. `QuestManager` holds all quests for as long as the
/// program runs.
class Quest {
public:
    /// Items that somebody in the town hands over afterwards.
    class QuestReward {
    public:
        void Load(const XmlNode& element);
        bool IsEmpty() const { return reward.IsEmpty(); }
        ::BuildingType BuildingType() const { return building_type; }
        const std::string& RewardTextKey() const { return reward_text_key; }
        /// Puts them into the hero's bags and saves; `items` tells what they were.
        void GetReward(std::vector<CountedItemData>& items) const;

    private:
        QueryList reward;
        ::BuildingType building_type = ::BuildingType::Unknown;
        std::string reward_text_key;
    };
    /// The quest, its old state and its new one.
    using StateEvent = GameEvent::Event<Quest*, TaskQuestState, TaskQuestState>;

    /// A few names have a kind of their own.
    static std::unique_ptr<Quest> CreateQuest(std::string_view name);
    virtual ~Quest() = default;
    /// The element "Quest". Throws an AssetLoadException.
    void Load(std::string_view quest_name, const XmlNode& element);

    std::uint16_t Id() const { return id; }
    const std::string& Name() const { return name; }
    std::string Title() const;
    std::string Info() const;
    std::string ProgressInfo() const;
    bool NeedShow() const { return show_in_gui; }
    ::QuestType QuestType() const { return quest_type; }
    std::int32_t Tags() const { return tags; }
    bool HasTag(QuestTag tag) const { return (tags & static_cast<std::int32_t>(tag)) != 0; }
    int NumTasks() const { return static_cast<int>(tasks.size()); }
    TaskBase& GetTask(int index) const { return *tasks.at(static_cast<std::size_t>(index)); }
    bool HasReward() const { return !reward.IsEmpty(); }
    const QuestReward& Reward() const { return reward; }

    TaskQuestState QuestState() const { return state; }
    /// For a quest that is done inside its own `Start` it runs twice.
    StateEvent& EventStateChanged() { return event_state_changed; }
    bool CanStart() const;
    void Start();
    /// Forces all tasks that are not done yet, or one of them.
    void Done();
    void DoneTask(int index);
    /// As if it had never been started.
    void ClearState();
    /// While it runs.
    void OnSceneLoad(SceneLoadType scene);
    /// In the tracker, if it runs and is one to be shown.
    void Show();

    bool DontSave() const { return dont_save; }
    /// Saved also while it isn't running.
    bool ForceSave() const { return force_save; }
    void SetForceSave(bool value) { force_save = value; }
    /// Its tasks, behind its id.
    void Save(BinaryUnit& unit) const;
    /// Tells nobody of the new state.
    bool Load(BinaryUnit& unit);

protected:
    /// What a kind prepares when it starts, or once when it is found running in a scene that it needs.
    virtual void setUp() {}
    virtual bool needsTown() const { return false; }
    /// Takes that back when it is done or cleared.
    virtual void onStop() {}

private:
    void load_child(const XmlNode& child);
    void on_task_done();
    void set_up_once();
    void tear_down();

    std::uint16_t id = 0;
    std::string name, title_key, info_key, progress_info_key;
    bool show_in_gui = true;
    bool dont_save = false;
    bool one_scene = true;
    ::QuestType quest_type = ::QuestType::Common;
    std::int32_t tags = 0;  // of QuestTag
    std::vector<std::unique_ptr<TaskBase>> tasks;
    std::vector<std::unique_ptr<QuestCondition>> conditions;
    QuestReward reward;

    TaskQuestState state = TaskQuestState::None;
    bool is_inited = false;  // it has had its scene: started there, or found there after the program's start
    bool is_set_up = false;
    bool force_save = false;
    GameEvent::EventInvoker<Quest*, TaskQuestState, TaskQuestState> event_state_changed;
};
