#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/templates/template.h"
#include "gui/widgets/panels/gui_quest_task.h"
#include "windows/town/buildings/gui_dialog_tab.h"

/// The inn's quests of the day, how long they still stand, and their reward.
class GUIDailyChallengeTab : public GUIBuildingTab {
public:
    /// Also when it is shown already.
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void show_tasks();
    void show_time();
    void set_page_shown(bool shown);
    static void on_reward_click();

    engine::Ref<engine::Text> timeText;
    std::string timeTextKey;
    engine::Ref<GUIInteractableButton> infoButton, rewardButton;
    engine::Ref<engine::SceneObject> mainChallengeTab;
    engine::Ref<GUIDialogTab> infoTab;
    engine::Ref<engine::SceneObject> tasksContainer;
    engine::Asset<engine::Template> taskPrefab;
    engine::Ref<engine::SceneObject> rewardReadyDecor, rewardGainedDecor;

    std::vector<engine::Ref<GUIQuestTask>> tasks;
    std::int64_t last_update_time = 0;  // the ticks that the text shows
};
