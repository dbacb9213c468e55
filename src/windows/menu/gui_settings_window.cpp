/*
 * Holds the settings being edited and shows the window in the language picked in it. Show refills
 * the copy from the current settings and hands it to each line, and a changed line writes its
 * value straight back into the copy. Closing without applying drops the edits, since the next Show
 * copies afresh.
 */
#include "windows/menu/gui_settings_window.h"

#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "save/player_account.h"
#include "windows/menu/invitations.h"
#include "windows/menu/main_scene.h"

void GUISettingsWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("settings", settings);
    fields("storeSettings", storeSettings);
    fields("rateUsButton", rateUsButton);
    fields("facebookButton", facebookButton);
    fields("applyButton", applyButton);
    fields("facebookButtonDiamonds", facebookButtonDiamonds);
}

void GUISettingsWindow::Init() {
    GUIWindow::Init();
    // Empty references go first, so that the loops here and in the other methods can call each
    // line unchecked.
    std::erase(settings, nullptr);
    on_click(closeButton, [this] { Hide(); });
    on_click(applyButton, [this] { apply(); });
    // A scene has either the main menu or a front.
    on_click(rateUsButton, [this] {
        MainScene::ShowRateUsWindow(shown_lang);
        GameGUIBase::ShowRateUsWindow(shown_lang);
    });
    on_click(facebookButton, [this] {
        MainScene::ShowFacebookWindow(shown_lang);
        GameGUIBase::ShowFacebookWindow(shown_lang);
    });
    // Puts the diamonds out as soon as the link is used. The next Show asks for the reward's state
    // again, so they return if it is still waiting for the tutorial.
    GameGUIBase::EventFacebookWindowAction().Connect(connections, [this](WindowAction action) {
        if (action == WindowAction::OpenFacebook) GUIParts::SetActive(facebookButtonDiamonds, false);
    });
    for (GUISettingsBase* line : settings)
        line->EventOnChange().Connect(connections, [this, line] {
            line->OnParameterChanged(parameters);
            // Only a new language changes the texts of the whole window; for other lines the copy
            // is all that needs updating.
            if (!dynamic_cast<GUILanguageSettings*>(line)) return;
            shown_lang = parameters.Lang;
            show_in_chosen_language();
        });
}

void GUISettingsWindow::Show() {
    GUIWindow::Show();
    parameters = GameSettings::ParametersCurrent();
    for (GUISettingsBase* line : settings) line->Show(parameters);
    GUIParts::SetActive(storeSettings, parameters.StoreType != IAP::StoreType::Unknown);
    GUIParts::SetActive(facebookButtonDiamonds, !PlayerProfile::IsFacebookRewardGot());
    // An earlier visit may have left a language that was picked but never applied.
    shown_lang = Localization::Lang();
    show_in_chosen_language();
}

void GUISettingsWindow::Hide() {
    GUIWindow::Hide();
    MainScene::PlayWindowSound();
}

void GUISettingsWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, rateUsButton, facebookButton, applyButton);
}

void GUISettingsWindow::show_in_chosen_language() {
    for (GUISettingsBase* line : settings) line->UpdateLang(shown_lang);
    const auto show = [this](GUIInteractableButton* button, bool is_of_use) {
        if (button) is_of_use ? button->Show(shown_lang) : button->Hide();
    };
    show(applyButton, true);
    // A button whose page address is empty has nothing to open and is hidden.
    show(rateUsButton, !PlayerProfile::store_page.empty());
    show(facebookButton, !PlayerProfile::social_page.empty());
}

void GUISettingsWindow::apply() {
    // Save takes no parameters, so the copy has to be applied before it.
    GameSettings::Apply(parameters);
    GameSettings::Save();
    Hide();
}
