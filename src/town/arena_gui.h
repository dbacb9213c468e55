#pragma once

#include "events/event.h"
#include "rules/game_flow.h"

/// What the arena shows before and after a fight.
/// Placeholder: the countdown ends at once, and instead of the window the player returns to the town.
namespace ArenaGUI {

inline GameEvent::EventInvoker<> event_start_fight;

/// The countdown has ended.
inline GameEvent::Event<>& EventStartFight() {
    return event_start_fight;
}
inline void StartFight() {
    event_start_fight.Run();
}
inline void ShowWarriorsWindow() {
    GameFlow::LoadTown();
}

}  // namespace ArenaGUI
