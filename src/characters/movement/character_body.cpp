/*
 * Turns a fighter's body and trunk, switches his colliders and sets the velocity of his rigid
 * body. Motion is only noted by the callers, a walk through `request_move`, a lunge or a push
 * through `animationMove` and `push`, and `PhysicsUpdate` carries out one of them in each step,
 * forced motion first. A walk must be requested anew for each frame, while forced motion runs
 * until it is used up and then calls `onForcedMoveEnd`. `Created` has to come first, as it finds
 * the nodes and colliders that the rest relies on.
 */
#include "characters/movement/character_body.h"

#include <algorithm>
#include <cmath>

#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "engine/physics/physics.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

using namespace engine;
using namespace UtilsMath;

namespace {

constexpr float kRotationEps = 1;  // degrees within which a turn is done
constexpr float kPushFriction = 0.05f;

Quat about_up(float degrees) {
    return glm::angleAxis(glm::radians(degrees), kUp);
}

}  // namespace

void AttackMove::Describe(Fields& fields) {
    fields("distance", distance);
    fields("time", time);
}

// Unfinished motions are dropped without `onForcedMoveEnd`; left running, they would carry him off
// from the new place in the next physics step.
void CharacterBody::Teleport(Vec3 position, Vec3 look_direction) {
    SetPosition(position);
    SetTargetDirection(look_direction);
    SetCurrentDirection(look_direction);
    character_push.InProgress = animation_move.InProgress = need_move = false;
    stop_body();
    if (charRigidbody) charRigidbody->SetAngularVelocity(Vec3(0));
}

float CharacterBody::Radius() const {
    return character_colliders.empty() ? 0 : character_colliders.front()->WorldBounds().extents.x;
}

float CharacterBody::Height() const {
    return character_colliders.empty() ? 0 : character_colliders.front()->WorldBounds().extents.y * 2;
}

// `PhysicsUpdate` skips a kinematic body, so walking and forced motion rest too while collisions
// are off.
void CharacterBody::SetCollisionEnabled(bool enabled) {
    is_collision_active = enabled;
    set_colliders_enabled(enabled);
    if (!charRigidbody) return;
    charRigidbody->SetContinuous(enabled);
    charRigidbody->SetKinematic(!enabled);
}

void CharacterBody::SetCollisionHiddenFlyMode(bool is_hidden) {
    is_collision_active = true;
    set_colliders_enabled(!is_hidden);
    if (charRigidbody) charRigidbody->SetGravity(!is_hidden);
}

void CharacterBody::SetDieColliderEnabled(bool is_enabled) {
    if (die_collider) die_collider->SetEnabled(is_enabled);
}

void CharacterBody::SetTargetDirection(Vec3 direction) {
    target_direction = Normalized(direction);
}

bool CharacterBody::RotateBody(Vec3 body_direction, float speed, float offset, bool force) {
    if (body_direction.x == 0 && body_direction.z == 0) return false;
    const float angle = SignedAngle(kForward, body_direction) + offset;
    const float turn = NormalizeAngle(angle - current_body_angle);
    if (std::abs(turn) < kRotationEps) return false;

    const float step = speed * Clock::Delta();
    const bool arrives = force || std::abs(turn) <= step;
    current_body_angle = arrives ? angle : current_body_angle + std::copysign(step, turn);
    rotateNode->SetRotation(about_up(current_body_angle));
    return true;
}

bool CharacterBody::RotateBody(Vec3 body_direction, float offset) {
    return RotateBody(body_direction, RotationSpeed(), offset, false);
}

// The trunk's angle counts from where the body faces now. With a limit of 50, a target at 70
// degrees leaves the trunk at 50.
void CharacterBody::RotateUpperBody(Vec3 upper_body_direction, float speed, float offset) {
    if (!rotateBone) return;
    const float target = SignedAngle(CurrentDirection(), upper_body_direction) + offset;
    const float angle = std::clamp(Move(current_upper_body_angle, target, speed * Clock::Delta()),
                                   -maxUpperBodyAngle, maxUpperBodyAngle);
    if (angle == current_upper_body_angle) return;
    current_upper_body_angle = angle;
    rotateBone->SetLocalRotation(about_up(angle));
}

void CharacterBody::RotateUpperBody(Vec3 upper_body_direction, float offset) {
    RotateUpperBody(upper_body_direction, upperBodyRotationSpeed, offset);
}

// He starts with the speed that the braking uses up over the distance. With a braking of 40, a
// push of 0.8 m starts at sqrt(2 * 0.8 * 40) = 8 m/s and is over after about 0.2 s.
void CharacterBody::push(Vec3 direction, float distance) {
    if (!charRigidbody || distance <= 0) return;
    const float braking = charRigidbody->Mass() * kPushFriction * glm::length(Physics::Gravity());
    const float velocity = std::sqrt(2 * distance * braking);
    if (velocity < kEpsilon) return;
    character_push = {Normalized(direction), velocity, braking, true};
    animation_move.InProgress = false;
}

void CharacterBody::animationMove(Vec3 direction, float distance, float time) {
    if (time <= 0) return;
    const Vec3 velocity = Normalized(direction) * distance / time;
    if (SqrLength(velocity) < kEpsilon) return;
    animation_move = {velocity, time, true};
    character_push.InProgress = false;
}

// Clearing the flag alone would leave the body its last velocity. `onForcedMoveEnd` isn't called
// here.
void CharacterBody::cancelAnimationMove() {
    animation_move.InProgress = false;
    stop_body();
}

void CharacterBody::Describe(Fields& fields) {
    fields("rotateNode", rotateNode);
    fields.Optional("rootBone", rootBone);
    fields.Optional("rotateBone", rotateBone);
    fields("rotationSpeed", rotationSpeed);
    fields("upperBodyRotationSpeed", upperBodyRotationSpeed);
    fields("maxUpperBodyAngle", maxUpperBodyAngle);
    fields("battleRotationSpeed", battleRotationSpeed);
    fields("battleBodyMinTurnAngle", battleBodyMinTurnAngle);
    fields.Optional("characterWallCollider", characterWallCollider);
    fields("checkMoveCollisionMask", checkMoveCollisionMask);
    fields("moveAlongWallMinDegree", moveAlongWallMinDegree);
    fields("lerpMoveDirectionSpeed", lerpMoveDirectionSpeed);
}

void CharacterBody::Created() {
    if (!rotateNode) rotateNode = Object();
    charRigidbody = Object().Find<Body>();
    for (Collider* collider : Object().FindAll<Collider>()) character_colliders.emplace_back(collider);
    if (rootBone && !rootBone->Children().empty())
        die_collider = rootBone->Children().front()->FindBelow<Collider>(Inactive::Included);
    SetDieColliderEnabled(false);
    measure_wall_probe();

    // `current_body_angle` starts at 0, so this forced turn brings it in line with the way that
    // the node was placed.
    target_direction = CurrentDirection();
    SetCurrentDirection(target_direction);
}

void CharacterBody::PhysicsUpdate() {
    if (!charRigidbody || charRigidbody->IsKinematic()) return;
    if (character_push.InProgress)
        step_push();
    else if (animation_move.InProgress)
        step_animation_move();
    else if (need_move)
        step_walk();
}

// Looks ahead with rays at two heights, from his middle and both sides. A wall met head on gives
// an `off_straight` of 0; with a limit of 30 that stops him, while one met at 45 degrees bends his
// way along it. Later hits are judged against the way as bent so far, so a second wall in a corner
// can still stop him. On false the direction may already be changed, so `move` passes a copy.
bool CharacterBody::correct_direction(Vec3& direction) const {
    const Vec3 position = Position(), wanted = direction;
    const Vec3 aside = glm::cross(CurrentDirection(), kUp) * collider_radius * 0.9f;
    for (const float height : check_collision_ray_height) {
        for (const float side : {-1.f, 0.f, 1.f}) {
            const auto hit = Physics::Ray(position + kUp * height + aside * side, wanted,
                                          1.2f * collider_radius, checkMoveCollisionMask);
            if (!hit || hit->object->IsBelow(Object())) continue;

            const Vec3 normal = GetMoveDirectionVector(hit->normal);
            const float off_straight = 180 - Angle(normal, direction);
            if (off_straight < moveAlongWallMinDegree) return false;
            if (off_straight >= 90) continue;
            direction = glm::cross(normal, kUp) * (SignedAngle(direction, normal) < 0 ? -1.f : 1.f);
        }
    }
    return true;
}

// Clearing `move_frame` lets the next physics step claim the request for its own frame. A zero
// `move_direction` has no angle to turn from, so it takes the new one at once.
void CharacterBody::request_move(Vec3 direction) {
    target_move_direction = direction;
    if (SqrLength(move_direction) < kEpsilon) move_direction = direction;
    need_move = true;
    move_frame.reset();
}

void CharacterBody::stop_body() {
    if (charRigidbody && !charRigidbody->IsKinematic()) charRigidbody->SetVelocity(Vec3(0));
}

void CharacterBody::measure_wall_probe() {
    float height = 1;
    if (Collider* probe = characterWallCollider) {
        const Vec3 extents = probe->WorldBounds().extents;
        collider_radius = extents.z;  // also the radius of a sphere or an upright capsule
        height = extents.y * 2;
    }
    // A radius of 0.4 and a height of 1.8 put the rays at 0.4 and 1.4; without a wall collider
    // they are at 0.1 and 0.9.
    check_collision_ray_height = {collider_radius, height - collider_radius};
}

void CharacterBody::set_colliders_enabled(bool enabled) {
    for (const auto& collider : character_colliders) collider->SetEnabled(enabled);
    if (characterWallCollider) characterWallCollider->SetEnabled(enabled);
}

void CharacterBody::step_push() {
    charRigidbody->SetVelocity(character_push.Direction * character_push.Velocity);
    character_push.Velocity -= character_push.Acceleration * Physics::kStep;
    if (character_push.Velocity >= kEpsilon) return;
    character_push.InProgress = false;
    onForcedMoveEnd();
}

void CharacterBody::step_animation_move() {
    charRigidbody->SetVelocity(animation_move.Velocity);
    animation_move.Time -= Physics::kStep;
    if (animation_move.Time >= kEpsilon) return;
    animation_move.InProgress = false;
    onForcedMoveEnd();
}

// The first step after a request fixes its frame. Further steps of that frame go on walking, and a
// step of a later frame ends the walk unless a new request has come.
void CharacterBody::step_walk() {
    if (!move_frame) move_frame = Clock::FrameCount();
    if (*move_frame != Clock::FrameCount()) return cancel_move();

    const float angle = SignedAngle(move_direction, target_move_direction);
    // Each step turns him by a share of the angle that is left: a speed of 20 and a step of 0.02 s
    // give 0.4, so 90 degrees shrink to 54. The cap at 1 keeps him from turning too far.
    if (std::abs(angle) > kRotationEps)
        move_direction =
            Turned(move_direction, angle * std::min(1.f, lerpMoveDirectionSpeed * Physics::kStep));

    if (!CanMove()) return stop_body();
    if (SqrLength(move_direction) == 0) return;
    const Vec3 velocity = move_direction * current_speed;
    // The vertical velocity stays as it is, so that he can still fall while he walks.
    charRigidbody->SetVelocity({velocity.x, charRigidbody->Velocity().y, velocity.z});
}
