#include "gui/scene_entry.h"

#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "engine/interface/text.h"
#include "engine/templates/fields.h"
#include "game/save/player_account.h"
#include "game/save/player_profile.h"
#include "game/start/game_system.h"

namespace {

void leave(SceneLoadType to) {
    switch (to) {
        case SceneLoadType::Town:
            return GameSystem::LoadTown();
        case SceneLoadType::Arena:
            return GameSystem::LoadArena();
        case SceneLoadType::IntroMovie:
            return GameSystem::LoadIntroMovie();
        case SceneLoadType::MainMenu:
            return GameSystem::LoadMainMenu();
        case SceneLoadType::NewDungeon:  // there are no levels to choose from
        case SceneLoadType::SavedDungeon:
            return GameSystem::LoadSavedLevel();
    }
}

/// From now on the main menu offers to go on.
void end_intro() {
    PlayerProfile::SetGameIsNotNew();
    PlayerProfile::SaveGame();
}

}  // namespace

void SceneEntry::Exit::Describe(engine::Fields& fields) {
    fields("button", button);
    fields("textKey", textKey);
    fields("to", to);
}

void SceneEntry::Describe(engine::Fields& fields) {
    fields("type", type);
    fields("ambientSound", ambientSound);
    fields.Each("Exit", exits);
}

void SceneEntry::Started() {
    if (PlayerProfile::IsLoaded()) return open();
    PlayerProfile::EventSaveLoaded().Connect(save_loaded_connection, [this] { open(); });
}

void SceneEntry::open() {
    save_loaded_connection.DisconnectAll();
    for (const Exit& exit : exits) {
        if (!exit.button) continue;
        exit.button->Clicked().Connect(connections, [this, to = exit.to] {
            if (type == SceneLoadType::IntroMovie) end_intro();
            leave(to);
        });
        if (auto* text = exit.button->Object().FindBelow<engine::Text>())
            text->SetContent(Localization::Translate(exit.textKey, exit.textKey));
    }
    SoundManager::PlayAmbient(ambientSound);
    GameSystem::OnSceneLoad(type);
}
