#pragma once

#include "ai/nodes/character_nodes.h"

/// The frame of one fight: it takes its enemy into the battle and out again, and is done when the target is
/// dead. Only then does the enemy forget the target.
class AICharacterBattleNode : public AICharacterComposite {
public:
    void Load(const XmlNode& element) override;
    void OnStop() override;
    void Reset() override;

protected:
    /// Sets the status; false when there is nobody to fight.
    bool join_battle();
    bool is_target_too_far() const;
    bool is_target_dead() const;

private:
    float fail_distance = -1;
};

/// "battle_phase_controller": runs the child whose number is the controller's phase, again and again.
class AICharacterBattlePhaseControllerNode : public AICharacterBattleNode {
public:
    void Load(const XmlNode& element) override;
    void Reset() override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    void update_phase();

    int current_phase = -1;
};

/// "battle_sequence": attacks for a while, then rests, by turns. It fails when something gets in the way.
class AICharacterBattleSequenceNode : public AICharacterBattleNode {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    bool has_waited_in_vain();
    void check_way();
    void begin_attacks();
    void update_attacks();

    AIBehaviorNode* attack_node = nullptr;
    AIBehaviorNode* rest_node = nullptr;  // may be missing
    bool follow_target = true;            // also one who doesn't fight
    bool check_obstacles = true;
    RangeFloat attack_time_range;

    bool is_resting = false;
    float attack_time = 0, timer = 0;  // without a time it never rests
    NodeTimer check_timer;
    float no_target_in_battle_time = 0;
};

/// "battle_move": in its stance up to the target, by way of its own slot on the ring around him.
class AICharacterBattleMoveAction : public AICharacterAction {
public:
    void Load(const XmlNode& element) override;
    void OnStop() override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    bool goes_to_slot(float stop_distance_sqr) const;
    bool is_stuck();

    float min_distance_sqr = -1;  // it backs off from anyone nearer
    float attack_distance_sqr = -1;
    bool use_attack_distance = false;  // the fighter's own instead
    bool move_look_to_target = true;
    bool use_battle_positions = true;

    Vec3 last_position{0};
    float stuck_timer = 0;
};

/// "keep_distance": circles the target in its stance, between two distances.
class AICharacterBattleKeepDistanceAction : public AICharacterAction {
public:
    void Load(const XmlNode& element) override;

private:
    enum class MoveDirection { Back, Left, Right, Count };
    enum class ForceMode { None, Back, Side, Forward };

    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    void change_direction();
    ForceMode choose_mode() const;
    Vec3 way(ForceMode mode) const;

    float min_distance_sqr = -1, max_distance_sqr = -1;
    RangeFloat time_range, change_direction_range;

    NodeTimer timer, change_direction_timer;
    MoveDirection direction = MoveDirection::Back;
    ForceMode force_mode = ForceMode::None;  // holds for some steps, or it would tremble at the borders
    Vec3 last_position{0};
    float move_delta = 0;  // since the mode was chosen
};
