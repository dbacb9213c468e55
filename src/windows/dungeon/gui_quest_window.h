#pragma once

#include <vector>

#include "core/animations/fade_canvas_group_animation.h"
#include "engine/templates/template.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/panels/gui_quest_task.h"

class Quest;

/// The tracker at the screen's edge: the quest that was shown last, with a line for each task, for as long as
/// it runs. Unlike the other windows it doesn't pause the game.
class GUIQuestWindow : public GUIWindow {
public:
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show(Quest& quest);
    /// Also forgets the quest.
    void Hide() override;
    /// Out of sight for a while, and back.
    void Stash();
    void Pop();
    /// It pales meanwhile.
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override { disableAnimation.Update(); }

    engine::Ref<engine::Text> title;
    engine::Ref<engine::SceneObject> tasksContainer;
    engine::Asset<engine::Template> taskPrefab;
    FadeCanvasGroupAnimation disableAnimation;

    std::vector<engine::Ref<GUIQuestTask>> tasks;
    Quest* last_quest = nullptr;
    GameEvent::EventConnections quest_connection;
};
