/*
 * Leads an enemy from point to point around its target, either for one point or in turns with
 * attacks. Both actions order their moves through move_on, which picks the point and starts the
 * timer for looking at the way again. A move can end by its callback or by the fighter coming near
 * the point, so both are handled. Each update first asks fight_status, which ends the node when
 * the fight is over.
 */
#include "ai/nodes/circling_nodes.h"

#include <utility>

#include "ai/nodes/surroundings.h"
#include "characters/character_base.h"

namespace {

constexpr float kCirclePointDistance = 0.5f;

/// Unlike `Rand` it may give the upper bound.
std::int32_t draw_count(RangeInt range) {
    // {2, 4} is drawn as {2, 5} and so gives 2, 3 or 4.
    return RangeInt{range.Min, range.Max + 1}.Rand();
}

}  // namespace

void AICharacterCirclingNode::load_circle(const XmlNode& element) {
    distance = parseParameterRangeFloat(element, "distance", distance);
    const float max_angle = parseParameterFloat(element, "angle", 30);
    // An angle of 30 gives a range from 15 to 30, so a new point is never too small a step.
    angle = {max_angle / 2, max_angle};
}

bool AICharacterCirclingNode::move_on(MovementMode mode, OnAutoMovementEnd on_end) {
    const auto point = Surroundings::FindPointAroundTarget(*owner, angle, distance);
    // Without a point nothing is ordered, and the caller must decide how to go on.
    if (!point) return false;
    move_point = *point;
    check_timer.Start(Surroundings::kCheckWayTime);
    if (mode == MovementMode::Unknown) mode = owner->CurrentCharacter()->MoveMode();
    owner->MoveTo(move_point, std::move(on_end), mode);
    return true;
}

bool AICharacterCirclingNode::is_way_blocked() {
    if (!check_timer.Tick()) return false;
    // Needed because Tick stays true once the time is over. Between two checks the answer is
    // false, which means only that nobody looked.
    check_timer.Start(Surroundings::kCheckWayTime);
    return Surroundings::IsSomethingOnPath(*owner, move_point);
}

bool AICharacterCirclingNode::is_at_point() const {
    return glm::distance(owner->Position(), move_point) < kCirclePointDistance;
}

AIBehaviorStatus AICharacterCirclingNode::fight_status() const {
    const CharacterBase* target = owner->BattleTarget();
    if (status == Fail || owner->IsDead() || !target) return Fail;
    return target->IsDead() ? Done : status;
}

void AICharacterMoveAroundAction::Load(const XmlNode& element) {
    load_circle(element);
    mode = parseParameterMovementMode(element, "mode", mode);
}

void AICharacterMoveAroundAction::OnStart() {
    // Set before the move is ordered, since go_to_new_point may change it to Fail.
    status = Running;
    go_to_new_point();
}

AIBehaviorStatus AICharacterMoveAroundAction::OnUpdate() {
    if (fight_status() != Running) return fight_status();
    if (is_way_blocked()) go_to_new_point();
    return is_at_point() ? Done : status;
}

void AICharacterMoveAroundAction::go_to_new_point() {
    const auto on_end = [this](AutoMovementResult result) {
        // Seen through fight_status at the next update; any end but Done makes the action fail.
        status = result == AutoMovementResult::Done ? Done : Fail;
    };
    if (!move_on(mode, on_end)) status = Fail;
}

void AICharacterMoveAroundAndAttackAction::Load(const XmlNode& element) {
    load_circle(element);
    move_points = parseParameterRangeInt(element, "move_points", move_points);
    attack_num = parseParameterRangeInt(element, "attack_num", attack_num);
    attack_node = add_wrapped(element, "AttackNode");
}

void AICharacterMoveAroundAndAttackAction::OnStart() {
    status = attack_node ? Running : Fail;
    if (status == Fail) return;
    if (owner->IsHidden()) owner->SetStartHidden(false);
    start_moves();
}

AIBehaviorStatus AICharacterMoveAroundAndAttackAction::OnUpdate() {
    if (fight_status() != Running) return fight_status();
    if (phase == Phase::Attack)
        update_attacks();
    else
        update_moves();
    return Running;
}

void AICharacterMoveAroundAndAttackAction::start_moves() {
    // The first point is taken at once, hence the 1 less. A draw of 3 leaves 2: two arrivals lead
    // on to new points, and the third starts the attacks.
    points_left = draw_count(move_points) - 1;
    attack_node->Reset();
    // Set before the move, because go_to_new_point goes straight to the attacks when it finds no
    // point, and that phase must stand.
    phase = Phase::Move;
    go_to_new_point();
}

void AICharacterMoveAroundAndAttackAction::go_to_new_point() {
    const auto on_end = [this](AutoMovementResult) {
        // How the move ended doesn't matter: even a failed one leads to the attacks. The test
        // keeps the callback that start_attacks sets off from starting them again.
        if (phase == Phase::Move) start_attacks();
    };
    if (!move_on(MovementMode::Unknown, on_end)) start_attacks();
}

void AICharacterMoveAroundAndAttackAction::update_moves() {
    // A point given up for a blocked way isn't taken off points_left.
    if (is_way_blocked()) return go_to_new_point();
    if (!is_at_point()) return;
    if (points_left-- > 0)
        go_to_new_point();
    else
        start_attacks();
}

void AICharacterMoveAroundAndAttackAction::start_attacks() {
    phase = Phase::Attack;  // first, since stopping the move calls its callback
    attacks_left = draw_count(attack_num);
    owner->ResetMove();
}

void AICharacterMoveAroundAndAttackAction::update_attacks() {
    const AIBehaviorStatus attack = attack_node->Update();
    if (attack == Running) return;
    // With 2 attacks drawn, the first Done leaves 1 and resets the node for another; the second
    // leaves 0 and he moves again. A failed attack ends the turn at once, but not the action.
    if (attack == Fail || --attacks_left <= 0) return start_moves();
    attack_node->Reset();
}
