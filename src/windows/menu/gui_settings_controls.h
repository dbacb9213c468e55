#pragma once

#include <string>
#include <string_view>

#include "core/texts/localization.h"
#include "engine/interface/control.h"
#include "engine/interface/text.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "save/game_settings.h"

/// One line of the settings window. It shows its value of the settings that are being edited, tells when the
/// player changes it, and writes it back when asked.
class GUISettingsBase : public engine::Component {
public:
    virtual void Show(const GameSettings::Parameters& parameters) = 0;
    /// The language that the player has chosen shows before it is applied.
    virtual void UpdateLang(std::string_view lang);
    virtual void OnParameterChanged(GameSettings::Parameters& parameters) = 0;
    GameEvent::Event<>& EventOnChange() { return event_changed; }

    void Describe(engine::Fields& fields) override;

protected:
    engine::Ref<engine::Text> title;
    std::string titleKey;
    GameEvent::EventInvoker<> event_changed;
};

class GUIBoolSettings : public GUISettingsBase {
public:
    void Show(const GameSettings::Parameters& parameters) override;
    void OnParameterChanged(GameSettings::Parameters& parameters) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    GameSettings::PlayerBoolSettingsType settingsType = GameSettings::PlayerBoolSettingsType::Unknown;
    engine::Ref<engine::Toggle> settingsToggle;
};

class GUIFloatSettings : public GUISettingsBase {
public:
    void Show(const GameSettings::Parameters& parameters) override;
    void UpdateLang(std::string_view new_lang) override;
    void OnParameterChanged(GameSettings::Parameters& parameters) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    GameSettings::PlayerFloatSettingsType settingsType = GameSettings::PlayerFloatSettingsType::Unknown;
    engine::Ref<engine::Slider> settingsSlider;  // from 0 to 100
    std::string lang;
};

/// One of several, with an arrow on either side.
class GUIListSettingsBase : public GUISettingsBase {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    /// -1 for the left arrow, 1 for the right one.
    virtual void onButtonClick(int direction) = 0;

    engine::Ref<engine::Text> optionText;

private:
    engine::Ref<GUITripleStateButton> leftButton, rightButton;
};

class GUILanguageSettings : public GUIListSettingsBase {
public:
    void Show(const GameSettings::Parameters& parameters) override;
    void OnParameterChanged(GameSettings::Parameters& parameters) override;

private:
    void onButtonClick(int direction) override;
    void choose(const LocalizationInfo* language);

    const LocalizationInfo* lang_info = nullptr;  // null when the current language is not on the list
};

/// Where purchases are paid.
class GUIStoreSettings : public GUIListSettingsBase {
public:
    void Show(const GameSettings::Parameters& parameters) override;
    void OnParameterChanged(GameSettings::Parameters& parameters) override {
        parameters.StoreType = store_type;
    }

private:
    void onButtonClick(int direction) override;
    void choose(IAP::StoreType store);

    IAP::StoreType store_type = IAP::StoreType::Google;
};
