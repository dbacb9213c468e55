#pragma once

#include "ai/nodes/character_nodes.h"

// Going somewhere takes two nodes: one sets the goal, then "move" walks there.

/// Draws points until one lies on walkable ground, and makes it the goal.
class AICharacterWalkablePointAction : public AICharacterInstantAction {
private:
    virtual Vec3 getPoint() const = 0;
    bool act() override;
};

/// "around_spawn_point": a goal near its post.
class AICharacterAroundSpawnPoint : public AICharacterWalkablePointAction {
public:
    void Load(const XmlNode& element) override;

private:
    Vec3 getPoint() const override;

    float max_distance = 10;
};

/// "move_away_point": a goal away from whoever has startled it.
class AICharacterMoveAwayPoint : public AICharacterWalkablePointAction {
public:
    void Load(const XmlNode& element) override;

private:
    Vec3 getPoint() const override;

    RangeFloat distance_range{4, 10};
    float angle_correction = 30;  // degrees to either side
};

/// "set_default_position": its post is the goal.
class AICharacterSetDefaultPosition : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool act() override;

    float distance = -1;  // below 0: the controller's
    bool forget_target = false;
};

/// "set_point": a fixed goal.
class AICharacterSetPoint : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool act() override;

    Vec3 point{0};
};

/// Leaves its enemy standing, however it ends.
class AICharacterMovingAction : public AICharacterAction {
    void let_go() final { owner->ResetMove(); }
};

/// "move": along a path to the goal.
class AICharacterMoveAction : public AICharacterMovingAction {
public:
    void Load(const XmlNode& element) override;

protected:
    AIBehaviorStatus OnUpdate() override;

    float fail_distance = -1;  // from the interaction object

private:
    void OnStart() override;
    InteractionSetup goal() const;
    /// False when it lay there already.
    bool drop_to_ground(InteractionSetup& setup);
    void set_out(const InteractionSetup& setup);

    MovementMode mode = MovementMode::Unknown;  // then the fighter's own
    float distance = -1;                        // then the goal's own
    bool move_to_target = true;                 // it follows one who moves
    bool use_attack_distance = false;
    NodeTimer check_ground_timer;
};

/// "move_check_distance": the same, but too great a distance counts even at the goal.
class AICharacterMoveCheckDistanceAction : public AICharacterMoveAction {
public:
    void Load(const XmlNode& element) override;

private:
    AIBehaviorStatus OnUpdate() override;
};

/// "move_back": some steps backwards, facing the interaction object.
class AICharacterMoveBackAction : public AICharacterMovingAction {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;

    float distance = 1, max_target_distance = 5;
    float free_run = 0;
    Vec3 start_position{0}, last_position{0};
    float stay_timer = 0;
};

/// "teleport": it is there at once. Its post stays where it was.
class AICharacterTeleport : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;
    void OnStop() override;

private:
    bool act() override;

    Vec3 point{0}, look_direction = engine::kForward;
};

/// "wait": it stands, without a time for ever.
class AICharacterWaitAction : public AICharacterAction {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override { return timer.Tick() ? Done : Running; }

    RangeFloat time_range{-1, -1};
    Vec3 direction{0};
    NodeTimer timer;
};
