#include "windows/dungeon/gui_quest_window.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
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

    while (taskPrefab && std::ssize(tasks) < quest.NumTasks())
        tasks.emplace_back(Instantiate(*taskPrefab, tasksContainer).Find<GUIQuestTask>());
    for (int i = 0; GUIQuestTask* const line : tasks) {
        GUIParts::SetActive(line, i < quest.NumTasks());
        if (line && i < quest.NumTasks()) line->SetTask(quest.GetTask(i));
        ++i;
    }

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
