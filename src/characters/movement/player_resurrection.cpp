/*
 * Remembers where the player has been and picks the place where he comes back. `Update` saves a
 * position at intervals if he has moved far enough, a shrine replaces them all, and
 * `GetResurrectPosition` goes back from the newest to one without enemies near.
 */
#include "characters/movement/player_resurrection.h"

#include <string_view>

#include "ai/ai_manager.h"
#include "characters/player.h"
#include "engine/scene/clock.h"
#include "levels/level_events.h"
#include "levels/objects/player_start_point.h"
#include "rules/balance/game_variables.h"

using GameVariables::Resurrection;

PlayerResurrection::PlayerResurrection(const Player& figure) : player(figure) {
    LevelEvents::EventLevelAction().Connect(connections, [this](std::string_view name) {
        // This stops the clock as well, so the positions already saved no longer age.
        if (name == LevelTriggerEvents::EnterBossHall) is_active = false;
    });
}

void PlayerResurrection::Update() {
    if (!is_active) return;
    level_time += engine::Clock::Delta();
    save_timer += engine::Clock::Delta();
    // The comparison below reads the last position, so there must be one.
    if (saved_positions.empty()) save_position();
    if (save_timer < Resurrection.SavePeriod) return;

    save_timer = 0;
    if (glm::distance(player.Position(), saved_positions.back().Position) > Resurrection.DistanceEps)
        save_position();
}

void PlayerResurrection::OnShrineActivation() {
    saved_positions.clear();
    save_position();
}

// Positions near enemies are removed for good, but the oldest one left is returned even if enemies
// are there.
PlayerResurrection::SavePosition PlayerResurrection::GetResurrectPosition() {
    if (saved_positions.empty()) {
        const engine::SceneObject* const start = PlayerStartPoint::StartPoint();
        return start ? SavePosition{0, start->Position(), start->Forward()} : here();
    }
    while (saved_positions.size() > 1 &&
           AIManager::IsEnemyAtRadius(saved_positions.back().Position, Resurrection.CheckEnemyRadius))
        saved_positions.pop_back();
    return saved_positions.back();
}

PlayerResurrection::SavePosition PlayerResurrection::here() const {
    return {level_time, player.Position(), player.CurrentDirection()};
}

void PlayerResurrection::save_position() {
    // With a limit of 60, at time 100 a position from 30 goes and one from 40 stays.
    std::erase_if(saved_positions, [&](const SavePosition& saved) {
        return level_time - saved.LevelTime > Resurrection.MaxSaveTime;
    });
    saved_positions.push_back(here());
}
