#pragma once

#include "engine/interface/text.h"
#include "gui/front/gui_window.h"

/// The menu of the town and of the levels. It closes with what the player has chosen.
class GUIMenuWindow : public GUIWindow {
public:
    void Init() override;

    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    /// Over a dead hero it stays.
    void Hide() override;

    void Describe(engine::Fields& fields) override;

private:
    void update_labels();

    engine::Ref<engine::Button> retryButton, toTownButton, menuButton, settingsButton;
    engine::Ref<engine::Button> closeButton, continueButton;
    engine::Ref<engine::Text> retryText, toTownText, menuText, settingsText;
};
