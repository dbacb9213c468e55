#pragma once

#include "ai/nodes/character_nodes.h"

/// Runs from point to point round the battle target, always the same way round.
class AICharacterCirclingNode : public AICharacterComposite {
protected:
    void load_circle(const XmlNode& element);
    /// False when it finds no point.
    bool move_on(MovementMode mode, OnAutoMovementEnd on_end);
    /// It looks only now and then.
    bool is_way_blocked();
    bool is_at_point() const;
    /// Fail for the dead, Done when the target is, and else the status.
    AIBehaviorStatus fight_status() const;

private:
    RangeFloat distance{1, 5};
    RangeFloat angle;  // degrees from one point to the next
    Vec3 move_point{0};
    NodeTimer check_timer;
};

/// "move_around": to one such point.
class AICharacterMoveAroundAction : public AICharacterCirclingNode {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    void let_go() override { owner->ResetMove(); }
    void go_to_new_point();

    MovementMode mode = MovementMode::Unknown;  // then the fighter's own
};

/// "move_around_and_attack": some points, then some attacks, by turns until the target is dead.
class AICharacterMoveAroundAndAttackAction : public AICharacterCirclingNode {
public:
    void Load(const XmlNode& element) override;

private:
    enum class Phase { Move, Attack };

    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    void start_moves();
    void go_to_new_point();
    void update_moves();
    void start_attacks();
    void update_attacks();

    AIBehaviorNode* attack_node = nullptr;
    RangeInt move_points{1, 2}, attack_num{2, 5};

    Phase phase = Phase::Move;
    std::int32_t points_left = 0, attacks_left = 0;
};
