#pragma once

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"

/// Explains one kind of fight in the arena.
class GUIFightInfoWindow : public GUIWindow {
public:
    void Init() override;
    void Show(ArenaManager::FightDifficulty difficulty);
    using GUIWindow::Show;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title, info;
    engine::Ref<GUIInteractableButton> okButton;
};
