#pragma once

#include <string>

#include "engine/interface/text.h"
#include "gui/widgets/gui_interactable_button.h"
#include "windows/skills/gui_skills_dialog.h"
#include "windows/skills/mastery_view.h"

/// What a mastery gives at its level, and where it is raised.
class GUIMasteryInfoWindow : public GUISkillsDialog {
public:
    using GUIWindow::Show;
    void Show(const MasteryData& mastery);

    void Describe(engine::Fields& fields) override;

private:
    MasteryView view;
    engine::Ref<engine::Text> info;
    std::string masteryWindowInfoKey = "mastery_window_info";
};

/// Tells once that a training is over, and leads to the next one.
class GUITrainingEndedMessage : public GUISkillsDialog {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;

    void Describe(engine::Fields& fields) override;

private:
    void go_to_training();

    MasteryView view;
    engine::Ref<GUIInteractableButton> okButton, newTrainingButton;
};
