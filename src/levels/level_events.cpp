/*
 * Keeps the two invokers behind the level event channels for the whole program, so those who raise
 * an event and those who listen share only its name.
 */
#include "levels/level_events.h"

namespace LevelEvents {
namespace {

GameEvent::EventInvoker<std::string_view> event_enter, event_level_action;

}  // namespace

GameEvent::Event<std::string_view>& EventEnter() {
    return event_enter;
}

void RunEnter(std::string_view name) {
    event_enter.Run(name);
}

GameEvent::Event<std::string_view>& EventLevelAction() {
    return event_level_action;
}

void RunLevelAction(std::string_view name) {
    if (!name.empty()) event_level_action.Run(name);
}

}  // namespace LevelEvents
