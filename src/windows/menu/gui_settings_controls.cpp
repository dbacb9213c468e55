/*
 * Implements the lines of the settings window: toggles, sliders and lists stepped by two arrows.
 * Show puts a value from the given parameters into the control. A change by the player runs
 * event_changed, and whoever listens calls OnParameterChanged to have the new value written back.
 * Nothing here applies or saves the settings.
 */
#include "windows/menu/gui_settings_controls.h"

#include <cmath>

#include "core/screen/game_haptic.h"
#include "engine/base/numbers.h"
#include "engine/input/input.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "windows/menu/main_scene.h"

namespace {

/// A scene has either the main menu or a front.
void play_sound() {
    MainScene::PlayWindowSound();
    GameGUIBase::PlayWindowSound();
}

}  // namespace

void GUISettingsBase::Describe(engine::Fields& fields) {
    fields("title", title);
    fields("titleKey", titleKey);
}

void GUISettingsBase::UpdateLang(std::string_view lang) {
    GUIParts::SetText(title, GUIParts::Translated(titleKey, lang));
}

void GUIBoolSettings::Describe(engine::Fields& fields) {
    GUISettingsBase::Describe(fields);
    fields("settingsType", settingsType);
    fields("settingsToggle", settingsToggle);
}

void GUIBoolSettings::Created() {
    if (!settingsToggle) return;
    settingsToggle->Changed().Connect(connections, [this](bool on) {
        event_changed.Run();
        play_sound();
        // Switching vibration on asks for a light tap at once, as a sample of what was chosen.
        if (on && settingsType == GameSettings::PlayerBoolSettingsType::Vibration)
            GameHaptic::PlayFeedback(HapticFeedbackType::Light);
    });
}

void GUIBoolSettings::Show(const GameSettings::Parameters& parameters) {
    if (settingsType == GameSettings::PlayerBoolSettingsType::Vibration)
        Object().SetActive(engine::Input::HasPad());
    UpdateLang(Localization::Lang());
    // Set quietly because this is not a change by the player, which would play the sound and run
    // event_changed.
    if (settingsToggle) settingsToggle->SetOnQuietly(parameters.GetBoolSettingsValue(settingsType));
}

void GUIBoolSettings::OnParameterChanged(GameSettings::Parameters& parameters) {
    // Needs the toggle. The settings window calls this in answer to event_changed, which runs only
    // when there is one.
    parameters.SetBoolSettingsValue(settingsType, settingsToggle->IsOn());
}

void GUIFloatSettings::Describe(engine::Fields& fields) {
    GUISettingsBase::Describe(fields);
    fields("settingsType", settingsType);
    fields("settingsSlider", settingsSlider);
}

void GUIFloatSettings::Created() {
    if (settingsSlider) settingsSlider->Changed().Connect(connections, [this] { event_changed.Run(); });
}

void GUIFloatSettings::Show(const GameSettings::Parameters& parameters) {
    // The settings hold a fraction and the slider a whole percentage: a stored 0.354 becomes 35.4
    // and shows as 35.
    if (settingsSlider)
        settingsSlider->SetValueQuietly(std::nearbyint(parameters.GetFloatSettingsValue(settingsType) * 100));
    // Comes after the slider is set, because the volume title takes its number from the slider.
    UpdateLang(Localization::Lang());
}

void GUIFloatSettings::UpdateLang(std::string_view new_lang) {
    // Kept so that OnParameterChanged can rebuild the title in the language on show, which may not
    // be applied yet.
    lang = new_lang;
    GUISettingsBase::UpdateLang(lang);
    // The base has just written the bare title. Without that, each change would add another number
    // behind the last, as in "Sound: 35: 40".
    if (title && settingsSlider && settingsType == GameSettings::PlayerFloatSettingsType::Volume)
        title->SetContent(title->Content() + ": " + engine::NumberText(settingsSlider->Value()));
}

void GUIFloatSettings::OnParameterChanged(GameSettings::Parameters& parameters) {
    // The way back from percent: 35 on the slider is stored as 0.35.
    parameters.SetFloatSettingsValue(settingsType, settingsSlider->Value() / 100);
    UpdateLang(lang);
}

void GUIListSettingsBase::Describe(engine::Fields& fields) {
    GUISettingsBase::Describe(fields);
    fields("optionText", optionText);
    fields("leftButton", leftButton);
    fields("rightButton", rightButton);
}

void GUIListSettingsBase::Created() {
    const auto step = [this](int direction) {
        play_sound();
        onButtonClick(direction);
    };
    if (leftButton) leftButton->EventClick().Connect(connections, step, -1);
    if (rightButton) rightButton->EventClick().Connect(connections, step, 1);
}

void GUILanguageSettings::Show(const GameSettings::Parameters&) {
    // With a single language there is nothing to choose, so the line is hidden.
    Object().SetActive(Localization::NumLangs() > 1);
    UpdateLang(Localization::Lang());
    choose(Localization::GetLangInfo(Localization::Lang()));
}

void GUILanguageSettings::OnParameterChanged(GameSettings::Parameters& parameters) {
    if (lang_info) parameters.Lang = lang_info->Name();
}

void GUILanguageSettings::onButtonClick(int direction) {
    if (!lang_info) return;
    // Steps from the language on show, not from the applied one, so repeated clicks walk along the
    // list.
    choose(direction < 0 ? Localization::GetPrevLangInfo(lang_info->Name())
                         : Localization::GetNextLangInfo(lang_info->Name()));
    // Must follow choose, as the listener reads the new lang_info through OnParameterChanged.
    event_changed.Run();
}

void GUILanguageSettings::choose(const LocalizationInfo* language) {
    lang_info = language;
    GUIParts::SetText(optionText, language ? language->UIName() : "");
}

void GUIStoreSettings::Show(const GameSettings::Parameters& parameters) {
    UpdateLang(Localization::Lang());
    // Every value but RuStore shows as Google, Unknown included. The parameters themselves stay as
    // they are until an arrow is clicked.
    choose(parameters.StoreType == IAP::StoreType::RuStore ? IAP::StoreType::RuStore
                                                           : IAP::StoreType::Google);
}

void GUIStoreSettings::onButtonClick(int) {
    // With two stores either arrow leads to the other one, so the direction is not used.
    choose(store_type == IAP::StoreType::Google ? IAP::StoreType::RuStore : IAP::StoreType::Google);
    event_changed.Run();
}

void GUIStoreSettings::choose(IAP::StoreType store) {
    store_type = store;
    GUIParts::SetText(optionText, store == IAP::StoreType::RuStore ? "RuStore" : "Google Play");
}
