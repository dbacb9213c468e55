#include "characters/movement/auto_movement.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "characters/character_base.h"
#include "characters/combat/hit_detection.h"
#include "characters/movement/world.h"
#include "core/math/directions.h"
#include "core/math/scene_math.h"
#include "engine/ground/ground.h"
#include "engine/scene/clock.h"
#include "rules/game_layer.h"

using namespace UtilsMath;
using engine::Clock::Delta;

namespace {

// Seconds.
constexpr float kUpdatePathTime = 1;
constexpr float kUpdateWaitTime = 0.8f;
constexpr float kMaxStuckTime = 3;
constexpr float kTimeForOneSide = 0.6f;
// Metres.
constexpr float kDestinationEps = 0.2f;
constexpr float kPreciseDestinationEps = 0.05f;
constexpr float kPreciseDistance = 0.1f;

/// A wider body takes the corners of a path further out, or it is caught on them.
Vec3 roomy_point(const IGamePath& path, int index, float radius) {
    const Vec3 point = path.GetPoint(index);
    if (index == 0 || index + 1 >= path.GetNumPoints() || radius <= engine::Ground::kWalkerRadius + 0.01f)
        return point;
    const Vec3 in = GetMoveDirectionVector(point - path.GetPoint(index - 1));
    const Vec3 out = GetMoveDirectionVector(path.GetPoint(index + 1) - point);
    return point +
           GetMoveDirectionVector(in - out) * (radius - engine::Ground::kWalkerRadius + kDestinationEps);
}

}  // namespace

void AutoMovement::SetDestination(Vec3 point, OnAutoMovementEnd callback, MovementMode mode) {
    interactable_target = nullptr;
    need_wait = false;
    start(point, kDestinationEps, kPreciseDistance, std::move(callback), mode);
}

void AutoMovement::SetDestination(Vec3 point, float distance, float direction_offset,
                                  OnAutoMovementEnd callback, MovementMode mode) {
    interactable_target = nullptr;
    need_wait = false;
    destination_direction_offset = direction_offset;
    start(point, distance, distance, std::move(callback), mode);
}

void AutoMovement::SetDestination(IInteractable& target, float distance, OnAutoMovementEnd callback,
                                  MovementMode mode) {
    interactable_target = target;
    destination_direction_offset = 0;
    start(target.Position(), distance, distance, std::move(callback), mode);
}

void AutoMovement::CalculatePathLength(Vec3 from, Vec3 to, const OnPathLengthCalculated& callback) const {
    World::StartPath(from, to, character.MoveAreas(), [&](const auto& path) {
        if (callback) callback(true, path->GetTotalLength());
    });
}

void AutoMovement::Update() {
    if (!is_moving) return;
    if (interactable_target) {
        if (follow_target()) return finish(AutoMovementResult::Done);
    } else if (is_precise()) {
        return precise_movement();
    }

    path_time += Delta();
    if (path_time > kUpdatePathTime) {
        path_time -= kUpdatePathTime;
        start_path();
    }
    need_update_wait_time += Delta();
    if (current_path && current_path->IsDone()) follow_path();
}

void AutoMovement::start(Vec3 point, float distance, float precise_distance, OnAutoMovementEnd callback,
                         MovementMode mode) {
    ++order_number;
    destination = point;
    destination_distance = distance;
    destination_precise_distance = precise_distance;
    on_end_callback = std::move(callback);
    movement_mode = mode;
    is_moving = true;
    is_precise_moving = false;
    current_path = nullptr;
    stuck_timer = 0;
    character.SetAutoRotate(true);
    if (!is_precise()) start_path();
}

void AutoMovement::start_path() {
    World::StartPath(character.Position(), destination, character.MoveAreas(),
                     [this](const auto& path) { on_path(path); });
}

void AutoMovement::on_path(const std::shared_ptr<const IGamePath>& path) {
    if (!is_moving) return;
    if (!path->IsValid()) return report(AutoMovementResult::Fail);

    current_path = path;
    const bool starts_behind =
        glm::dot(path->GetPoint(0) - character.Position(), character.TargetDirection()) < 0;
    current_index = starts_behind ? 1 : 0;
    is_precise_moving = false;
    character.SetAutoRotate(true);
}

float AutoMovement::distance_left() const {
    return glm::distance(character.Position(), destination);
}

/// True when he has reached it.
bool AutoMovement::follow_target() {
    const Vec3 position = interactable_target->Position();
    if (SqrLength(position - destination) > 0.0001f) destination = position;
    return distance_left() < destination_distance;
}

bool AutoMovement::is_precise() {
    if (distance_left() < destination_precise_distance) is_precise_moving = true;
    return is_precise_moving;
}

void AutoMovement::precise_movement() {
    character.SetAutoRotate(false);
    const Vec3 position = character.Position();
    const Vec3 way = destination + Normalized(position - destination) * destination_distance - position;
    // In a slow frame he would step over the spot, back and forth.
    const float near_enough = std::max(kPreciseDestinationEps, std::abs(character.Speed()) * Delta());
    const bool has_arrived = Normalized(way).y > 0.7f || glm::length(way) < near_enough;
    if (!has_arrived) character.move(way, movement_mode);

    const Vec3 facing = GetMoveDirectionVector(destination - position);
    const bool is_turning = character.RotateBody(facing, destination_direction_offset);
    if (!has_arrived) return check_progress();
    if (is_turning) return;
    character.SetTargetDirection(facing);
    finish(AutoMovementResult::Done);
}

void AutoMovement::follow_path() {
    if (const int points = current_path->GetNumPoints(); current_index >= points) {
        // The ground may end just before the destination.
        const float rest = glm::distance(current_path->GetPoint(points - 1), destination);
        if (std::min(distance_left(), rest) <= kDestinationEps) return finish(AutoMovementResult::Done);
        character.Idle();
        path_time = 0;
        return start_path();
    }

    const Vec3 way = CorrectGroundPoint(roomy_point(*current_path, current_index, character.Radius())) -
                     character.Position();
    if (glm::length(way) < kDestinationEps) {
        ++current_index;
    } else {
        if (need_update_wait_time > kUpdateWaitTime) {
            need_update_wait_time -= kUpdateWaitTime;
            update_wait(Normalized(way));
        }
        if (need_wait)
            character.Idle();
        else
            character.move(way_past_hindrance(way), movement_mode);
    }
    check_progress();
}

/// Whoever runs up against a corner or another fighter tries the one side, then the other.
Vec3 AutoMovement::way_past_hindrance(Vec3 way) const {
    constexpr float kAside = 70;  // degrees
    // Whoever is slow takes longer for what counts as progress.
    const float pace = std::clamp(std::abs(character.Speed()), 0.5f, 1.0f);
    const float one_side = kTimeForOneSide / pace;
    if (stuck_timer < one_side) return way;
    return Turned(way, stuck_timer < 2 * one_side ? kAside : -kAside);
}

void AutoMovement::update_wait(Vec3 direction) {
    need_wait = false;
    if (character.InBattle()) return;

    HitDetection& search = character.Detection();
    search.CheckHits(character.Position(), direction, 1, 1.5f, 25, -25, {GameLayer::Enemy}, false,
                     HitDetection::HitDetectionMode::SkipObstacles);
    int walkers = 0;
    for (int i = 0; i < search.NumHits(); ++i) walkers += search.GetHitTarget(i)->IsMoving();
    need_wait = walkers > 2;
}

void AutoMovement::check_progress() {
    if (need_wait || SqrLength(character.Position() - last_position) >= kDestinationEps) {
        last_position = character.Position();
        stuck_timer = 0;
        return;
    }
    stuck_timer += Delta();
    if (stuck_timer <= kMaxStuckTime) return;
    finish(AutoMovementResult::Fail);
    character.Idle();
}

void AutoMovement::report(AutoMovementResult result) const {
    // A copy, since it may end or replace the movement.
    if (const OnAutoMovementEnd callback = on_end_callback) callback(result);
}

void AutoMovement::finish(AutoMovementResult result) {
    const unsigned finished = order_number;
    // Whoever stops him again on hearing `Stop` is not told over and over.
    if (result != AutoMovementResult::Stop)
        report(result);
    else if (const auto callback = std::exchange(on_end_callback, nullptr))
        callback(result);
    if (order_number == finished) stop_move();
}

void AutoMovement::stop_move() {
    is_moving = need_wait = false;
    current_path = nullptr;
    current_index = 0;
    on_end_callback = nullptr;
    character.SetAutoRotate(true);
}
