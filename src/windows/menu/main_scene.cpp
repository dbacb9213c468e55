/*
 * Runs the main menu from its entrance to the scene that follows. `Started` builds an entrance and
 * an exit sequence, connects buttons and windows, and waits for the save game if it isn't loaded
 * yet. `on_save_loaded` then picks the button to offer and plays the entrance. A choice ends in
 * `leave`, which notes the mode and plays the exit; from that mode `on_left` loads the town or the
 * intro movie. `Update` drives the sequences and the menu's own windows.
 */
#include "windows/menu/main_scene.h"

#include "core/files/game_log.h"
#include "core/save/game_version.h"
#include "engine/app/app.h"
#include "engine/input/input.h"
#include "gui/widgets/gui_parts.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"
#include "save/player_account.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

using enum AnimationContainer::PlaySequence;

engine::Ref<MainScene> instance;

void add(AnimationContainer& sequence, AnimationBase* animation, AnimationContainer::PlaySequence order,
         float delay = 0) {
    if (animation) sequence.AddAnimation(*animation, AnimationContainer::PlayMode::Forward, order, delay);
}

}  // namespace

bool MainScene::IsActive() {
    return instance != nullptr;
}

void MainScene::PlayWindowSound() {
    if (instance) SoundManager::PlaySound(instance->windowSound);
}

void MainScene::ShowFacebookWindow(std::string_view lang) {
    if (instance) instance->facebookWindow->Show(lang, InvitationMode::Button);
    PlayWindowSound();
}

void MainScene::ShowRateUsWindow(std::string_view lang) {
    if (instance) instance->rateUsWindow->Show(lang, InvitationMode::Button);
    PlayWindowSound();
}

void MainScene::Describe(engine::Fields& fields) {
    fields.Optional("versionText", versionText);
    fields("mainCanvas", mainCanvas);
    fields("windowSound", windowSound);
    fields("logoSound", logoSound);
    fields("logoAmbient", logoAmbient);
    fields("logoSoundDelay", logoSoundDelay);
    fields("logoAmbientDelay", logoAmbientDelay);
    fields("startDelay", startDelay);
    fields("showButtonsDelay", showButtonsDelay);
    fields("betweenShowButtonDelay", betweenShowButtonDelay);
    fields("newGameButton", newGameButton);
    fields("continueButton", continueButton);
    fields("settingsButton", settingsButton);
    fields("newGameButtonText", newGameButtonText);
    fields("continueButtonText", continueButtonText);
    fields("settingsButtonText", settingsButtonText);
    fields("newGameConfirmation", newGameConfirmation);
    fields("settingsWindow", settingsWindow);
    fields("facebookWindow", facebookWindow);
    fields("rateUsWindow", rateUsWindow);
    fields("logoShowAnimation", logoShowAnimation);
    fields("logoPositionAnimation", logoPositionAnimation);
    fields("backgroundShowAnimation", backgroundShowAnimation);
    fields("menuButtonsAnimations", menuButtonsAnimations);
    fields("logoHideAnimation", logoHideAnimation);
    fields("backgroundHideAnimation", backgroundHideAnimation);
    fields("menuButtonsHideAnimations", menuButtonsHideAnimations);
    fields("hideAllButtonsAnimations", hideAllButtonsAnimations);
}

void MainScene::Created() {
    SoundManager::StopAmbient();
}

void MainScene::Started() {
    instance = this;
    const std::string_view version = GameVersion::BuildVersion;
    GUIParts::SetText(versionText, version.empty() ? "unknown version" : version);
    // Has to come before `on_save_loaded`, which may run further down in this same call and plays
    // `show_sequence`.
    build_sequences();
    connect_buttons();
    init_windows();
    Localization::EventLangChanged().Connect(connections, [this] { retitle(); });
    if (GameState::IsSaveLoaded())
        on_save_loaded();
    else
        GameState::EventSaveLoaded().Connect(save_loaded_connection, [this] { on_save_loaded(); });
    GameState::OnSceneLoad(SceneLoadType::MainMenu);
}

void MainScene::Update() {
    show_sequence.Update();
    hide_sequence.Update();
    if (hideAllButtonsAnimations) hideAllButtonsAnimations->Update();
    GUIWindow* topmost = nullptr;
    for (GUIWindow* window : windows()) {
        window->Tick();
        // The list runs from back to front, so the last open window wins: with the settings and
        // the confirmation both open, Escape goes to the confirmation alone.
        if (window->IsOpen()) topmost = window;
    }
    if (topmost && engine::Input::WentDown(engine::Key::Escape)) topmost->OnEscape();
}

void MainScene::build_sequences() {
    // The logo comes from the middle of the screen.
    if (mainCanvas) logoPositionAnimation.SetStartValue({mainCanvas->Size().x / 2, 0, 0});
    add(show_sequence, logoShowAnimation.get(), InSeries, startDelay);
    add(show_sequence, &logoPositionAnimation, InSeries);
    add(show_sequence, backgroundShowAnimation.get(), Parallel);
    // With the default values the first three buttons get delays of 1, 1.3 and 1.6 seconds. An
    // empty entry still adds its step.
    float delay = showButtonsDelay;
    for (const Animation& button : menuButtonsAnimations) {
        add(show_sequence, button.get(), Parallel, delay);
        delay += betweenShowButtonDelay;
    }
    // The entrance waits for the save game, so until then everything has to stand as it does
    // before the first frame.
    show_sequence.ToStartValues();

    for (const Animation& button : menuButtonsHideAnimations) add(hide_sequence, button.get(), Parallel);
    add(hide_sequence, backgroundHideAnimation.get(), Parallel);
    add(hide_sequence, logoHideAnimation.get(), InSeries);
    hide_sequence.EventComplete().Connect(connections, [this] { on_left(); });
}

void MainScene::connect_buttons() {
    // The buttons stay off until the first of them begins to appear. Without that animation there
    // would be no event to switch them on again, so then they are not switched off at all.
    if (!menuButtonsAnimations.empty() && menuButtonsAnimations.front()) {
        set_buttons_interactable(false);
        menuButtonsAnimations.front()->EventAction().Connect(
            connections, [this](AnimationBase::AnimationAction action) {
                if (action == AnimationBase::AnimationAction::Started) set_buttons_interactable(true);
            });
    }
    if (newGameButton) newGameButton->Clicked().Connect(connections, [this] { on_new_game_click(); });
    if (settingsButton) settingsButton->Clicked().Connect(connections, [this] { on_settings_click(); });
    // Leaves the method, so connections that don't concern this button belong above.
    if (!continueButton) return;
    continueButton->Clicked().Connect(connections, [this] {
        PlayWindowSound();
        leave(LoadMode::Continue);
    });
}

void MainScene::init_windows() {
    for (GUIWindow* window : windows()) window->Init();
    if (newGameConfirmation)
        newGameConfirmation->EventWindowAction().Connect(connections, [this](WindowAction action) {
            if (action == WindowAction::YesClicked) leave(LoadMode::NewGame);
        });
    if (settingsWindow)
        settingsWindow->EventWindowAction().Connect(connections, [this](WindowAction action) {
            // Undoes what `on_settings_click` did to the buttons.
            if (action != WindowAction::Closed) return;
            if (hideAllButtonsAnimations) hideAllButtonsAnimations->PlayReverse();
            set_buttons_interactable(true);
        });
}

void MainScene::on_save_loaded() {
    // A later load of a save must not start the entrance again.
    save_loaded_connection.DisconnectAll();
    const bool is_new_game = PlayerProfile::IsNewGame();
    // A new player needs the one button, a returning player the other. Without it he could not get
    // any further, so the game ends with exit code 1.
    if (!(is_new_game ? newGameButton : continueButton)) {
        GameLog::Error("MainScene::OnSaveLoaded: the main menu has no button to go on with");
        return engine::App::Quit(1);
    }
    retitle();
    GUIParts::SetActive(newGameButton, is_new_game);
    GUIParts::SetActive(continueButton, !is_new_game);
    show_sequence.Play();
    SoundManager::PlaySound(logoSound, 1, logoSoundDelay);
    SoundManager::PlayAmbient(logoAmbient, logoAmbientDelay);
}

void MainScene::retitle() {
    GUIParts::SetTextKey(newGameButtonText, "start_new_game");
    GUIParts::SetTextKey(continueButtonText, "continue_game");
    GUIParts::SetTextKey(settingsButtonText, "main_scene.button.settings");
}

// Starting over clears the save game, so a player with progress is asked first; his yes arrives at
// the handler in `init_windows`.
void MainScene::on_new_game_click() {
    PlayWindowSound();
    if (PlayerProfile::IsNewGame()) return leave(LoadMode::NewGame);
    newGameConfirmation->SetText(GUIParts::Translated("start_new_game_confirmation"));
    newGameConfirmation->Show();
}

void MainScene::on_settings_click() {
    PlayWindowSound();
    settingsWindow->Show();
    if (hideAllButtonsAnimations) hideAllButtonsAnimations->Play();
    set_buttons_interactable(false);
}

void MainScene::leave(LoadMode mode) {
    // Kept in a field because `on_left` usually runs later, when the exit is complete.
    load_mode = mode;
    set_buttons_interactable(false);
    // The buttons work as soon as the first one starts to appear, so the click may come in the
    // middle of the entrance, which would otherwise go on beside the exit.
    show_sequence.Stop();
    hide_sequence.Play();
    // Leaving must not depend on there being exit animations: if nothing plays, go on at once.
    if (!hide_sequence.IsPlaying()) on_left();
}

void MainScene::on_left() {
    if (load_mode == LoadMode::NewGame) GameFlow::ClearGameSave();
    const bool is_past_intro = TutorialManager::GetTutorialState(TutorialType::Intro) == TutorialState::Done;
    // The town needs both a continued game and a finished intro. A continued game whose intro is
    // not `Done` gets the movie, as a new one does.
    if (load_mode == LoadMode::Continue && is_past_intro) return GameFlow::LoadTown();
    GameFlow::LoadIntroMovie();
}

void MainScene::set_buttons_interactable(bool interactable) {
    GUIParts::SetDisabled(!interactable, newGameButton, continueButton, settingsButton);
}

// Built anew at each call without the missing windows, so callers may use the pointers unchecked.
// `Update` relies on the order.
std::vector<GUIWindow*> MainScene::windows() const {
    std::vector<GUIWindow*> all{settingsWindow, facebookWindow, rateUsWindow, newGameConfirmation};
    std::erase(all, nullptr);
    return all;
}
