#pragma once

#include <cstdint>

#include "events/event.h"

/// Where a quest or one of its tasks stands. The numbers are those in the save game.
enum class TaskQuestState : std::int32_t { None, Running, Done, Fail };
enum class QuestType : std::int32_t { Common, DailyRequired, DailyRandom };
/// What a quest is about, as bits: two daily quests never share one.
enum class QuestTag : std::int32_t { FindItem = 1, Arena = 2 };

/// Something to do for a reward. Placeholder: it has no tasks yet.
class Quest {
public:
    std::uint16_t id = 0;
    QuestType quest_type = QuestType::Common;
    std::int32_t tags = 0;    // of QuestTag
    bool force_save = false;  // also while it isn't running

    TaskQuestState QuestState() const { return state; }
    void Start() { set_state(TaskQuestState::Running); }
    void Done() { set_state(TaskQuestState::Done); }
    /// As if it had never been started.
    void ClearState() {
        force_save = false;
        set_state(TaskQuestState::None);
    }

    /// The quest, its old state and its new one.
    GameEvent::Event<Quest*, TaskQuestState, TaskQuestState>& EventStateChanged() {
        return event_state_changed;
    }

private:
    void set_state(TaskQuestState new_state) {
        const TaskQuestState old_state = state;
        state = new_state;
        event_state_changed.Run(this, old_state, new_state);
    }

    TaskQuestState state = TaskQuestState::None;
    GameEvent::EventInvoker<Quest*, TaskQuestState, TaskQuestState> event_state_changed;
};
