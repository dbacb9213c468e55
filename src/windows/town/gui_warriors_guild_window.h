#pragma once

#include <string>
#include <string_view>

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "windows/town/town_gui.h"

/// The captain at the tower's door. He speaks in place of the building's window while he takes the hero into
/// the guild.
class GUIWarriorsGuildWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;
    /// With `Task` its button joins the guild and reports `YesClicked`; otherwise it closes the window.
    void SetMode(TownGUI::WarriorsWindowMode new_mode, std::string_view key);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void update_mode();
    void on_button_click();

    engine::Ref<engine::Text> text;
    engine::Ref<GUIInteractableButton> button;
    std::string buttonDefaultTextKey = "ok_button", buttonAgreeTextKey = "agree_button";

    TownGUI::WarriorsWindowMode mode = TownGUI::WarriorsWindowMode::Normal;
    std::string text_key;
};
