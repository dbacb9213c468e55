#include "town/tutorials/tutorial_base.h"

#include <utility>

#include "core/save/saved_values.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"
#include "services/statistics/apps_flyer_manager.h"

void TutorialBase::Start() {
    state = TutorialState::Running;
    set_up();
    follow_scenes();
}

void TutorialBase::Done() {
    tear_down();
    state = TutorialState::Done;
    scene_loaded_connection.DisconnectAll();
    event_done.Run(this);
    PlayerProfile::SaveGame();
    AppsFlyerManager::SendTutorialEvent(type);
}

void TutorialBase::ClearState() {
    tear_down();
    state = TutorialState::None;
    scene_loaded_connection.DisconnectAll();
}

void TutorialBase::Save(BinaryUnit& unit) const {
    SaveWriter(unit.Stream())(
        SavedTutorial{static_cast<std::uint16_t>(type), static_cast<std::uint16_t>(state)});
}

bool TutorialBase::Load(BinaryUnit& unit) {
    SavedTutorial saved;
    if (!SaveReader(unit.Stream())(saved)) return false;
    const auto saved_state = static_cast<TutorialState>(saved.state);
    if (saved_state > TutorialState::Done) return false;
    if (saved_state == TutorialState::Running)
        follow_scenes();
    else
        ClearState();
    state = saved_state;
    return true;
}

void TutorialBase::set_up() {
    tear_down();
    is_init = true;
    init();
}

void TutorialBase::tear_down() {
    if (!std::exchange(is_init, false)) return;
    connections.DisconnectAll();
    clearState();
}

void TutorialBase::follow_scenes() {
    if (!scene_loaded_connection.Empty()) return;
    GameState::EventSceneLoaded().Connect(scene_loaded_connection,
                                          [this](SceneLoadType scene) { onSceneLoaded(scene); });
}
