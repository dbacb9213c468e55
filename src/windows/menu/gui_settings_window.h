#pragma once

#include <vector>

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "windows/menu/gui_settings_controls.h"

/// Edits a copy of the settings. Only its Apply button makes them count, and saves them.
class GUISettingsWindow : public GUIWindow {
public:
    void Init() override;

    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void show_in_chosen_language();
    void apply();

    engine::Ref<GUITripleStateButton> closeButton;
    std::vector<engine::Ref<GUISettingsBase>> settings;  // all its lines
    engine::Ref<GUIStoreSettings> storeSettings;         // one of them; shown once a store has been chosen
    engine::Ref<GUIInteractableButton> rateUsButton, facebookButton, applyButton;
    engine::Ref<engine::SceneObject> facebookButtonDiamonds;  // while a visit is rewarded

    GameSettings::Parameters parameters;
    std::string shown_lang;
};
