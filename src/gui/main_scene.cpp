/*
 * Runs the main menu, which stays at the start of its fade until the save game is loaded. Started
 * connects the buttons and then either goes on at once or waits for the load event; on_save_loaded
 * chooses the button, starts the fade and the music. Update only advances the fade.
 */
#include "gui/main_scene.h"

#include "core/save/game_version.h"
#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "game/save/player_account.h"
#include "game/save/save_blocks.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"

void MainScene::Describe(engine::Fields& fields) {
    fields("versionText", versionText);
    fields("newGameButton", newGameButton);
    fields("continueButton", continueButton);
    fields("newGameButtonText", newGameButtonText);
    fields("continueButtonText", continueButtonText);
    fields("menuShowAnimation", menuShowAnimation);
    fields("logoAmbient", logoAmbient);
}

void MainScene::Created() {
    SoundManager::StopAmbient();
}

void MainScene::Started() {
    versionText->SetContent(GameVersion::BuildVersion);
    newGameButton->Clicked().Connect(connections, [] {
        GameFlow::ClearGameSave();
        GameFlow::LoadIntroMovie();
    });
    continueButton->Clicked().Connect(connections, [] { GameFlow::LoadTown(); });
    Localization::EventLangChanged().Connect(connections, [this] { retitle(); });

    menuShowAnimation->ToStartValue();
    // The save may be there before or after this scene, so both orders lead to the same method.
    if (GameState::IsSaveLoaded())
        on_save_loaded();
    else
        GameState::EventSaveLoaded().Connect(save_loaded_connection, [this] { on_save_loaded(); });
    GameState::OnSceneLoad(SceneLoadType::MainMenu);
}

void MainScene::Update() {
    menuShowAnimation->Update();
}

void MainScene::on_save_loaded() {
    // The menu opens once; a later load event must not replay the fade and the music.
    save_loaded_connection.DisconnectAll();
    retitle();
    // Exactly one of the two buttons is active, so a new game is offered only when there is
    // nothing to continue.
    newGameButton->Object().SetActive(PlayerProfile::IsNewGame());
    continueButton->Object().SetActive(!PlayerProfile::IsNewGame());
    menuShowAnimation->Play();
    SoundManager::PlayAmbient(logoAmbient);
}

void MainScene::retitle() {
    newGameButtonText->SetContent(Localization::Translate("start_new_game", ""));
    continueButtonText->SetContent(Localization::Translate("continue_game", ""));
}
