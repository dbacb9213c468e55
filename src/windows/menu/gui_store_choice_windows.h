#pragma once

#include <string>

#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"

/// Asks in which store the player wants to pay, and closes with his choice.
class GUIChooseStoreWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;
    void SetDisabled(bool disabled) override;
    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<engine::Text> title, infoText;
    std::string titleLocalizationKey = "window.choose_store.title";
    std::string infonLocalizationKey = "window.choose_store.info";
    engine::Ref<engine::Button> googlePlayButton, ruStoreButton;
};

/// Asks whether he wants to pay in one step or in two.
class GUIPayMethodWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;
    void SetDisabled(bool disabled) override;
    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title;
    std::string titleLocalizationKey = "window.choose_pay_method.title";
    engine::Ref<GUIInteractableButton> oneStepButton, twoStepButton;
};
