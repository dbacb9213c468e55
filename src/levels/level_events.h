#pragma once

#include <string_view>

#include "events/event.h"

/// The names of level events that the code raises or waits for. Pieces may use any others.
namespace LevelTriggerEvents {

inline constexpr std::string_view EnterBossHall = "enter_boss_hall";
inline constexpr std::string_view RatBossGasLeft = "rat_boss_gas_left";
inline constexpr std::string_view RatBossGasRight = "rat_boss_gas_right";
inline constexpr std::string_view RatBossGasStop = "rat_boss_gas_stop";
inline constexpr std::string_view RatBossGasFadeStop = "rat_boss_gas_fade_stop";
inline constexpr std::string_view RatBossInitialSpawnRatsLeft = "rat_boss_initial_spawn_rats_left";
inline constexpr std::string_view RatBossInitialSpawnRatsRight = "rat_boss_initial_spawn_rats_right";
inline constexpr std::string_view RatBossSpawnRatsLeft = "rat_boss_spawn_rats_left";
inline constexpr std::string_view RatBossSpawnRatsRight = "rat_boss_spawn_rats_right";
inline constexpr std::string_view LevelTriggerSecretsFound = "level_trigger_secret_found";
inline constexpr std::string_view BossDie = "boss_die";
inline constexpr std::string_view BossCallMinions = "boss_call_minions";

}  // namespace LevelTriggerEvents

/// The two channels on which a level tells by name what happens in it.
namespace LevelEvents {

/// The player has walked into a `LevelTrigger`.
GameEvent::Event<std::string_view>& EventEnter();
void RunEnter(std::string_view name);

/// A boss or a level action has done something.
GameEvent::Event<std::string_view>& EventLevelAction();
/// An empty name is ignored.
void RunLevelAction(std::string_view name);

/// For those to whom it is all the same on which a name comes.
void ConnectToBoth(GameEvent::EventConnections& connections, const auto& listener) {
    EventLevelAction().Connect(connections, listener);
    EventEnter().Connect(connections, listener);
}

}  // namespace LevelEvents
