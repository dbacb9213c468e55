#include "windows/dungeon/gui_quest_window.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_lists.h"
#include "town/quests/quest.h"

void GUIQuestWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("tasksContainer", tasksContainer);
    fields("taskPrefab", taskPrefab);
    fields("disableAnimation", disableAnimation);
}

void GUIQuestWindow::Show(Quest& quest) {
    Show();
    last_quest = &quest;
    GUIParts::SetText(title, quest.Title());

    GUIParts::FillContainer(
        tasksContainer, taskPrefab, tasks, static_cast<std::size_t>(quest.NumTasks()),
        [&](GUIQuestTask& line, std::size_t index) { line.SetTask(quest.GetTask(static_cast<int>(index))); });

    quest_connection.DisconnectAll();
    quest.EventStateChanged().Connect(quest_connection, [this](Quest*, TaskQuestState, TaskQuestState state) {
        if (state != TaskQuestState::Running) Hide();
    });
}

void GUIQuestWindow::Hide() {
    Stash();
    last_quest = nullptr;
}

void GUIQuestWindow::Stash() {
    if (IsOpen()) GUIWindow::Hide();
}

void GUIQuestWindow::Pop() {
    if (last_quest) Show(*last_quest);
}

void GUIQuestWindow::SetDisabled(bool disabled) {
    if (disabled != IsDisabled()) disabled ? disableAnimation.Play() : disableAnimation.PlayReverse();
    GUIWindow::SetDisabled(disabled);
}
