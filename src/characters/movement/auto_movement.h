#pragma once

#include <memory>

#include "characters/character_types.h"
#include "core/engine_types.h"
#include "engine/scene/ref.h"
#include "rules/movement_mode.h"

class CharacterBase;
class IGamePath;
class IInteractable;

/// Walks a fighter to a goal by himself: along a path that is planned anew each second, waiting for crowds,
/// and giving up when he gets nowhere. A path that can't be found reports `Fail`, but he goes on trying.
class AutoMovement {
public:
    explicit AutoMovement(CharacterBase& walker) : character(walker) {}

    void SetDestination(Vec3 point, OnAutoMovementEnd callback, MovementMode mode);
    /// He stops at that distance and faces the point, turned by the offset in degrees.
    void SetDestination(Vec3 point, float distance, float direction_offset, OnAutoMovementEnd callback,
                        MovementMode mode);
    /// He follows it when it moves.
    void SetDestination(IInteractable& target, float distance, OnAutoMovementEnd callback, MovementMode mode);
    /// Reports `Stop`; `Clear` reports nothing.
    void Stop() { finish(AutoMovementResult::Stop); }
    void Clear() { stop_move(); }
    bool IsMoving() const { return is_moving; }

    void CalculatePathLength(Vec3 from, Vec3 to, const OnPathLengthCalculated& callback) const;

    void Update();

private:
    void start(Vec3 point, float distance, float precise_distance, OnAutoMovementEnd callback,
               MovementMode mode);
    void start_path();
    void on_path(const std::shared_ptr<const IGamePath>& path);

    float distance_left() const;
    bool follow_target();
    bool is_precise();
    void precise_movement();
    void follow_path();
    Vec3 way_past_hindrance(Vec3 way) const;
    void update_wait(Vec3 direction);
    void check_progress();

    void report(AutoMovementResult result) const;
    void finish(AutoMovementResult result);
    void stop_move();

    CharacterBase& character;
    bool is_moving = false;
    unsigned order_number = 0;  // tells when a callback has given a new order
    OnAutoMovementEnd on_end_callback;
    MovementMode movement_mode = MovementMode::Walk;

    engine::Ref<IInteractable> interactable_target;
    Vec3 destination{0};
    float destination_distance = 0, destination_direction_offset = 0;
    float destination_precise_distance = 0;  // within it he no longer follows the path
    bool is_precise_moving = false;

    std::shared_ptr<const IGamePath> current_path;
    int current_index = 0;
    float path_time = 0;

    bool need_wait = false;
    float need_update_wait_time = 0;
    Vec3 last_position{0};  // of his last progress
    float stuck_timer = 0;
};
