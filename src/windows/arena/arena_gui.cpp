#include "town/arena/arena_gui.h"

#include "engine/input/input.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/silent_events.h"
#include "rules/game_state.h"
#include "windows/arena/gui_arena_start.h"
#include "windows/arena/gui_arena_warriors_window.h"

namespace {

/// The manager's windows lie over the warriors window, of which it doesn't know.
bool is_managed_window_shown() {
    return GameGUIBase::Instance() && GameGUIBase::Instance()->IsSomeWindowShown();
}

}  // namespace

ArenaGUI::ArenaGUI() : arenaStart(std::make_unique<GUIArenaStart>()) {}
ArenaGUI::~ArenaGUI() = default;

void ArenaGUI::StartFight() {
    if (instance) instance->arenaStart->Start();
}

GameEvent::Event<>& ArenaGUI::EventStartFight() {
    return instance ? instance->arenaStart->EventEnd() : SilentEvents::Fresh().plain;
}

void ArenaGUI::ShowWarriorsWindow() {
    if (!instance) return;
    GameState::SetPaused(true);
    instance->warriorsWindow->Show();
}

void ArenaGUI::Describe(engine::Fields& fields) {
    fields("warriorsWindow", warriorsWindow);
    fields("arenaStart", *arenaStart);
}

void ArenaGUI::Created() {
    instance = this;
    warriorsWindow->Init();
    arenaStart->Init();
    warriorsWindow->EventWindowAction().Connect(connections, [](WindowAction action) {
        if (action == WindowAction::Closed && !is_managed_window_shown()) GameState::SetPaused(false);
    });
}

void ArenaGUI::Update() {
    if (engine::Input::WentDown(engine::Key::Escape) && !is_managed_window_shown())
        warriorsWindow->OnEscape();
    warriorsWindow->Tick();
    if (!GameState::IsPaused()) arenaStart->Update();
}

void ArenaGUI::LateUpdate() {
    // The manager lifts the pause when the last of its own windows closes.
    if (warriorsWindow->IsOpen()) GameState::SetPaused(true);
}
