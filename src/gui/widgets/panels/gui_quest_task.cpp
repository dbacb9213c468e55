/*
 * Draws a task's title and mark, and watches an unfinished task until its done event.
 */
#include "gui/widgets/panels/gui_quest_task.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "town/quests/tasks/task_base.h"

void GUIQuestTask::Describe(engine::Fields& fields) {
    fields("markIcon", markIcon);
    fields("title", title);
}

void GUIQuestTask::SetTask(TaskBase& task) {
    // The line may have followed another task before, whose end must not mark this one.
    connections.DisconnectAll();
    const bool is_done = task.TaskState() == TaskQuestState::Done;
    GUIParts::SetActive(markIcon, is_done);
    GUIParts::SetText(title, task.Title());
    if (is_done) return;
    task.EventDone().Connect(connections, [this] {
        GUIParts::SetActive(markIcon, true);
        connections.DisconnectAll();
    });
}
