#pragma once

#include <vector>

#include "core/engine_types.h"
#include "events/event.h"

class Player;

/// Notes where the hero has been, so that he can rise again at the last such place that no enemy is near.
/// In the hall of a boss nothing is noted.
class PlayerResurrection {
public:
    struct SavePosition {
        float LevelTime = 0;
        Vec3 Position{0}, Direction{0};
    };

    explicit PlayerResurrection(const Player& figure);

    void SetActive(bool active) { is_active = active; }
    void Update();
    /// He never goes back behind a shrine.
    void OnShrineActivation();
    /// Forgets the places that it passes over. Without any he rises at the level's start, or else where he
    /// lies.
    SavePosition GetResurrectPosition();

private:
    SavePosition here() const;
    void save_position();

    const Player& player;
    std::vector<SavePosition> saved_positions;  // the oldest first
    float level_time = 0, save_timer = 0;
    bool is_active = true;
    GameEvent::EventConnections connections;
};
