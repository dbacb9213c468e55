#pragma once

#include <memory>
#include <string>

#include "core/animations/animation_base.h"
#include "engine/interface/text.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "gui/widgets/slots/gui_price.h"
#include "town/masteries/mastery_type.h"
#include "windows/skills/gui_skills_dialog.h"
#include "windows/skills/mastery_view.h"

/// What the next level of a mastery gives, costs and takes. Its training starts here.
class GUITrainingWindow : public GUISkillsDialog {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show(MasteryType type);

    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override;
    void show_offer();
    void train();

    MasteryView view;
    engine::Ref<engine::Text> info, timeTitle, timeText;
    std::string training_info_key = "mastery_training_info", trainingTimeKey = "training_time_title";
    engine::Ref<engine::SceneObject> offer;  // around time and price
    GUIPrice price;
    engine::Ref<GUIInteractableButton> trainingButton;
    std::unique_ptr<AnimationBase> changeItemAnimation;  // may be absent

    MasteryData* last_mastery_data = nullptr;
};

/// Asks before a training is broken off, and shows what comes back. The manager acts on its `YesClicked`.
class GUIBreakTrainingConfirmation : public GUISkillsDialog {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;

    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override;

    engine::Ref<engine::Text> title, getText;
    std::string titleKey, getTextKey;
    GUIPrice price;
    engine::Ref<GUITripleStateButton> yesButton, noButton;
};
