/*
 * Opens a scene once the save is loaded: connects and labels the exit buttons, starts the ambient
 * sound and reports the scene to the game state. `Started` does this at once or waits for the load
 * event, and each click then leads through `leave` to the loader of its target scene. Leaving the
 * intro also marks the game as no longer new and saves it.
 */
#include "gui/scene_entry.h"

#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "engine/interface/text.h"
#include "engine/templates/fields.h"
#include "game/save/player_account.h"
#include "game/save/save_blocks.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"

namespace {

void leave(SceneLoadType to) {
    switch (to) {
        case SceneLoadType::Town:
            return GameFlow::LoadTown();
        case SceneLoadType::Arena:
            return GameFlow::LoadArena();
        case SceneLoadType::IntroMovie:
            return GameFlow::LoadIntroMovie();
        case SceneLoadType::MainMenu:
            return GameFlow::LoadMainMenu();
        case SceneLoadType::NewDungeon:  // there are no levels to choose from
        case SceneLoadType::SavedDungeon:
            return GameFlow::LoadSavedLevel();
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
    if (GameState::IsSaveLoaded()) return open();
    // Kept apart from `connections`, so that `open` can drop this one alone.
    GameState::EventSaveLoaded().Connect(save_loaded_connection, [this] { open(); });
}

void SceneEntry::open() {
    // A later load must not open the scene again, which would connect each button twice.
    save_loaded_connection.DisconnectAll();
    for (const Exit& exit : exits) {
        if (!exit.button) continue;
        // The target is copied into the handler, so it doesn't depend on the loop's reference.
        exit.button->Clicked().Connect(connections, [this, to = exit.to] {
            // The profile is saved before the next scene begins to load.
            if (type == SceneLoadType::IntroMovie) end_intro();
            leave(to);
        });
        if (auto* text = exit.button->Object().FindBelow<engine::Text>())
            text->SetContent(Localization::Translate(exit.textKey, exit.textKey));
    }
    SoundManager::PlayAmbient(ambientSound);
    GameState::OnSceneLoad(type);
}
