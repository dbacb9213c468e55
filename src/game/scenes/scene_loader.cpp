/*
 * Changes scenes behind a cover that fades in and later fades out again. A request by number
 * starts its load when the cover has closed; a request by name starts it at once and uncovers on
 * the next Update. One surviving instance holds the state: is_loading, mirrored into GameState,
 * turns further requests away, and a single animation serves both directions.
 */
#include "game/scenes/scene_loader.h"

#include "core/files/game_log.h"
#include "engine/app/app.h"
#include "engine/templates/scenes.h"
#include "game/start/game_system.h"
#include "rules/game_state.h"

using engine::Scenes::Load;

namespace {

/// The scene changes with this frame: the old one must not go on behind the cover.
template <class Scene>
engine::SceneLoad load_at_once(Scene scene) {
    const engine::SceneLoad load = Load(scene);
    engine::Assets::FinishAll();
    return load;
}

}  // namespace

void SceneLoader::LoadScene(int build_index) {
    if (!instance) {
        Load(build_index);
        return;
    }
    SceneLoader& loader = *instance;
    if (loader.is_loading) return;
    loader.need_show_advice_screen = GameSystem::IsDungeonScene(build_index) && !GameSystem::IsIntroLevel();
    // The handler of an earlier request still holds that request's number, so it goes before the
    // new one is connected.
    loader.animation_action_connection.Disconnect();
    loader.animation_action_connection = loader.showAnimation->EventAction().Connect(
        [&loader, build_index](Action action) { loader.on_animation(action, build_index); });
    loader.cover();
}

void SceneLoader::LoadScene(std::string_view name) {
    if (!instance) {
        Load(name);
        return;
    }
    if (instance->is_loading) return;
    instance->cover();
    instance->uncovers_next_frame = true;
    instance->running_load = load_at_once(name);
}

void SceneLoader::Describe(engine::Fields& fields) {
    fields("guiObject", guiObject);
    fields.Optional("adviceScreen", adviceScreen);
    fields("showAnimation", showAnimation);
}

void SceneLoader::Created() {
    if (instance || !guiObject) return Object().SetActive(false);
    instance = this;
    guiObject->SetActive(false);
    Object().Survive();
    GameState::EventSceneLoaded().Connect(connections, [this] { uncover(); });
    engine::Scenes::Loaded().Connect(connections, [this] { on_engine_scene_loaded(); });
}

void SceneLoader::Update() {
    if (running_load && running_load->Status() == engine::LoadStatus::Failed) {
        // The old scene has ended its run or closed its windows: there is no way back into it.
        running_load.reset();
        GameLog::Error("SceneLoader: the game can't go on without this scene");
        engine::App::Quit(1);
    }
    if (std::exchange(uncovers_next_frame, false)) {
        uncover();
        // After a load by number its handler is still connected and hides the cover itself; a
        // second one is needed only without it.
        if (!animation_action_connection.IsValid())
            animation_action_connection = showAnimation->EventAction().Connect([this](Action action) {
                if (action == Action::Ended) hide();
            });
        set_loading(false);
    }
    showAnimation->Update();
}

void SceneLoader::Destroyed() {
    // A loader that never became the instance must not clear the flag of the one at work.
    if (instance == this) set_loading(false);
}

void SceneLoader::set_loading(bool loading) {
    is_loading = loading;
    GameState::SetLeavingScene(loading);
}

void SceneLoader::cover() {
    set_loading(true);
    guiObject->SetActive(true);
    showAnimation->Play();
}

void SceneLoader::on_animation(Action action, int build_index) {
    if (action != Action::Ended) return;
    // Both directions end here. With is_loading set the cover has just closed and the load begins;
    // with it clear the reverse fade is over and the cover can go.
    if (!is_loading) return hide();
    set_loading(false);
    running_load = load_at_once(build_index);
}

void SceneLoader::on_engine_scene_loaded() {
    // A dungeon other than the intro is uncovered as soon as the engine has loaded it, with the
    // advice screen in front if there is one. Other scenes loaded by number wait for
    // EventSceneLoaded.
    if (!need_show_advice_screen) return;
    if (adviceScreen) adviceScreen->Show();
    uncover();
}

void SceneLoader::hide() {
    animation_action_connection.Disconnect();
    guiObject->SetActive(false);
}
