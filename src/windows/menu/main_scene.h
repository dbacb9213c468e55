#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/animations/anchored_position_animation.h"
#include "core/animations/animation_container.h"
#include "core/sound/sound_manager.h"
#include "windows/menu/gui_invitation_windows.h"
#include "windows/menu/gui_settings_window.h"
#include "windows/messages/gui_system_message.h"

/// The main menu. It waits for the save game and then offers to go on or to begin. It has windows of its own
/// and never pauses anything.
class MainScene : public engine::Component {
public:
    // In other scenes they do nothing.
    static bool IsActive();
    static void PlayWindowSound();
    static void ShowFacebookWindow(std::string_view lang);
    static void ShowRateUsWindow(std::string_view lang);

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    enum class LoadMode { Continue, NewGame };
    using Animation = std::unique_ptr<AnimationBase>;

    void build_sequences();
    void connect_buttons();
    void init_windows();
    void on_save_loaded();
    void retitle();
    void on_new_game_click();
    void on_settings_click();
    /// Fades the menu out; then the game goes on or begins.
    void leave(LoadMode mode);
    void on_left();
    void set_buttons_interactable(bool interactable);
    /// From the back to the front.
    std::vector<GUIWindow*> windows() const;

    engine::Ref<engine::Text> versionText;
    engine::Ref<engine::Rectangle> mainCanvas;
    SoundId windowSound, logoSound;
    std::string logoAmbient;  // music
    // In seconds.
    float logoSoundDelay = 0.18f, logoAmbientDelay = 4.1f;
    float startDelay = 1, showButtonsDelay = 1, betweenShowButtonDelay = 0.3f;

    engine::Ref<engine::Button> newGameButton, continueButton, settingsButton;
    engine::Ref<engine::Text> newGameButtonText, continueButtonText, settingsButtonText;
    engine::Ref<GUISystemMessage> newGameConfirmation;
    engine::Ref<GUISettingsWindow> settingsWindow;
    engine::Ref<GUIFacebookWindow> facebookWindow;
    engine::Ref<GUIRateUsWindow> rateUsWindow;

    Animation logoShowAnimation, backgroundShowAnimation, logoHideAnimation, backgroundHideAnimation;
    AnchoredPositionAnimation logoPositionAnimation;
    std::vector<Animation> menuButtonsAnimations, menuButtonsHideAnimations;
    Animation hideAllButtonsAnimations;  // while the settings are open

    AnimationContainer show_sequence, hide_sequence;
    LoadMode load_mode = LoadMode::NewGame;
    GameEvent::EventConnections save_loaded_connection;
};
