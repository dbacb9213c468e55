#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "core/assets/assets_manager.h"
#include "engine/scene/layers.h"

namespace engine {
class Body;
class Collider;
}  // namespace engine

/// The way that a blow takes whoever strikes it.
struct AttackMove {
    float distance = 0;  // metres; less than none is backwards
    float time = 0;      // seconds

    void Describe(engine::Fields& fields);
};

/// The physical side of a fighter: where he stands and faces, what he bumps into, and the velocity that
/// walking, pushes and lunges give him in each physics step. `CharacterBase` decides what he does with it.
class CharacterBody : public AssetsBase {
public:
    Vec3 Position() const { return Object().Position(); }
    void SetPosition(Vec3 position) { Object().SetPosition(position); }
    /// He stands there at once, and at rest.
    void Teleport(Vec3 position, Vec3 look_direction);

    // Of his first collider, also while it is off.
    float Radius() const;
    float Height() const;
    float WallColliderRadius() const { return collider_radius; }

    /// Without collisions he is pushed by nobody and doesn't fall.
    virtual void SetCollisionEnabled(bool enabled);
    /// For those who wait under the ceiling. They still count as colliding.
    void SetCollisionHiddenFlyMode(bool is_hidden);
    virtual bool IsCollisionActive() const { return is_collision_active; }
    /// The collider of his corpse.
    virtual void SetDieColliderEnabled(bool is_enabled);
    /// Null when the template has none.
    engine::Body* Rigidbody() const { return charRigidbody; }

    /// Where he faces now, and where he wants to.
    Vec3 CurrentDirection() const { return rotateNode->Forward(); }
    void SetCurrentDirection(Vec3 direction) { RotateBody(direction, 0, 0, true); }
    Vec3 TargetDirection() const { return target_direction; }
    void SetTargetDirection(Vec3 direction);
    void SetDirection(Vec3 direction) { SetTargetDirection(direction); }
    /// Where he goes now, and where he wants to.
    Vec3 MoveDirection() const { return move_direction; }
    Vec3 TargetMoveDirection() const { return target_move_direction; }
    /// Negative while he walks backwards.
    float Speed() const { return current_speed; }

    /// One frame's turn, in degrees per second; forced, all of it. False when he faces that way already.
    bool RotateBody(Vec3 body_direction, float speed, float offset, bool force);
    bool RotateBody(Vec3 body_direction, float offset = 0);
    /// The same for the trunk alone, as far as it turns.
    void RotateUpperBody(Vec3 upper_body_direction, float speed, float offset);
    void RotateUpperBody(Vec3 upper_body_direction, float offset = 0);
    float UpperBodyAngle() const { return current_upper_body_angle; }
    virtual float RotationSpeed() const = 0;
    virtual bool CanMove() const = 0;

    // Forced motion goes before walking, and each kind ends the other.
    void push(Vec3 direction, float distance);
    void animationMove(Vec3 direction, float distance, float time);
    void cancelAnimationMove();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void PhysicsUpdate() override;

    // Values of the template that his states read. Angles are degrees, speeds degrees per second.
    engine::Ref<engine::SceneObject> rotateNode;  // its forward is where he faces
    engine::Ref<engine::SceneObject> rootBone;
    engine::Ref<engine::SceneObject> rotateBone;  // turns the trunk; may be missing
    float rotationSpeed = 360;
    float upperBodyRotationSpeed = 200;
    float maxUpperBodyAngle = 50;
    float battleRotationSpeed = 250;
    float battleBodyMinTurnAngle = 90;  // the step of the feet when the trunk can't turn further

protected:
    /// Bends a way along the walls ahead. False when it leads straight into one.
    bool correct_direction(Vec3& direction) const;
    /// He walks there in the physics steps of the next frame, at `current_speed`.
    void request_move(Vec3 direction);
    void cancel_move() { need_move = false; }
    void stop_body();

    bool is_animation_moving() const { return animation_move.InProgress; }
    bool is_forced_to_move() const { return character_push.InProgress || animation_move.InProgress; }
    virtual void onForcedMoveEnd() = 0;

    Vec3 target_direction = engine::kForward;
    float current_speed = 0;

private:
    struct Push {
        Vec3 Direction{0};
        float Velocity = 0;
        float Acceleration = 0;  // that brakes it
        bool InProgress = false;
    };
    struct AnimationMove {
        Vec3 Velocity{0};
        float Time = 0;  // seconds left
        bool InProgress = false;
    };

    void measure_wall_probe();
    void set_colliders_enabled(bool enabled);
    void step_push();
    void step_animation_move();
    void step_walk();

    engine::Ref<engine::Collider> characterWallCollider;
    engine::LayerMask checkMoveCollisionMask;
    float moveAlongWallMinDegree = 30;  // he stops at walls that he meets more directly than this
    float lerpMoveDirectionSpeed = 20;

    engine::Ref<engine::Body> charRigidbody;
    std::vector<engine::Ref<engine::Collider>> character_colliders;
    engine::Ref<engine::Collider> die_collider;
    bool is_collision_active = true;
    float collider_radius = 0.1f;
    std::array<float, 2> check_collision_ray_height{};

    float current_body_angle = 0, current_upper_body_angle = 0;
    Vec3 move_direction = engine::kForward, target_move_direction = engine::kForward;
    bool need_move = false;
    std::optional<std::uint64_t> move_frame;  // whose physics steps carry out the request
    Push character_push;
    AnimationMove animation_move;
};
