#pragma once

#include <string>
#include <vector>

#include "engine/interface/control.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/slots/gui_price.h"
#include "town/masteries/mastery_type.h"
#include "windows/skills/mastery_view.h"
#include "windows/town/buildings/gui_building_tab.h"

/// The card of one mastery: its level, and the time and price of the next.
class GUITrainingSlot : public engine::Component {
public:
    void Show();
    void OnClick();
    void SetDisabled(bool disabled);

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    MasteryType masteryType = MasteryType::Survival;
    engine::Ref<engine::Button> startButton;
    engine::Ref<engine::Text> titleText, levelText, timeText;
    engine::Ref<engine::Image> icon, timeIcon;
    GUIPrice price;
    engine::Ref<engine::SceneObject> masteredSign;  // in the place of time and price
};

/// The Watchtower's training ground: a card for each mastery, or the one training that runs, with its clock.
class GUITrainingTab : public GUIBuildingTab {
public:
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void refresh();
    void show_training(const MasteryData& mastery);
    void show_time(const MasteryData& mastery);

    engine::Ref<engine::SceneObject> infoTextObject, slotsObject;
    std::vector<engine::Ref<GUITrainingSlot>> trainingSlots;

    engine::Ref<engine::SceneObject> activeTrainingObject;
    MasteryView view;
    engine::Ref<engine::Text> timeTitle, timeText;
    std::string trainingTimeKey = "training_time_title";
    engine::Ref<engine::Image> timeImage;  // fills as the time passes
    engine::Ref<GUIInteractableButton> breakTrainingButton;

    GameEvent::EventConnections training_mastery_connection;
};
