/*
 * Runs an enemy's fight as nodes of a behaviour tree. Two frames, one picking a child by battle
 * phase and one taking turns between attacks and rest, enter the battle through join_battle and
 * leave it through OnStop or Reset; two actions move the fighter up to the target or round it.
 * Starts and callbacks leave their verdict in the inherited status, which OnUpdate checks before
 * it goes on. The frames store Done there as well, since OnStop reads it to tell a finished fight
 * from one broken off.
 */
#include "ai/nodes/battle_nodes.h"

#include <string>

#include "ai/nodes/surroundings.h"
#include "characters/character_base.h"
#include "core/files/game_log.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"

namespace {

using UtilsMath::Normalized;
using UtilsMath::SqrLength;

constexpr float kMaxWaitForTarget = 3;
constexpr float kMaxStuckTime = 2;
// Compared with a squared length, so the real limit is about 0.45 m.
constexpr float kStuckDistanceSqr = 0.2f;
constexpr float kMinMoveDelta = 0.4f;

/// What is not above 0 stays as it is, and so below every squared distance.
float squared(float distance) {
    // Squaring -1 would give 1 and turn "not set" into a limit of 1 m.
    return distance > 0 ? distance * distance : distance;
}

}  // namespace

void AICharacterBattleNode::Load(const XmlNode& element) {
    AICharacterComposite::Load(element);
    fail_distance = parseParameterFloat(element, "fail_distance", fail_distance);
}

void AICharacterBattleNode::OnStop() {
    AICharacterComposite::OnStop();
    owner->LeaveBattle();
    // Only a stored Done leads to EndBattle, so OnUpdate must write it to status and not merely
    // return it. An update that returns Fail while status is still Running ends in OffBattleMode,
    // just as a stored Fail does.
    if (status == Done)
        owner->EndBattle();
    else
        owner->OffBattleMode();
}

void AICharacterBattleNode::Reset() {
    AICharacterComposite::Reset();
    owner->LeaveBattle();
    owner->OffBattleMode();
}

bool AICharacterBattleNode::join_battle() {
    // The target is tested before its distance is asked for. Status is written either way, so
    // after a refused start OnUpdate returns Fail.
    status = owner->IsBattleReady() && owner->BattleTarget() && !is_target_too_far() ? Running : Fail;
    if (status == Running) owner->SetBattle();
    return status == Running;
}

bool AICharacterBattleNode::is_target_too_far() const {
    // A limit of 0 or less, like the default, switches the check off. With 10, a target at exactly
    // 10 m is still near enough.
    return fail_distance > 0 && Surroundings::DistanceToBattleTarget(*owner) > fail_distance;
}

bool AICharacterBattleNode::is_target_dead() const {
    const CharacterBase* target = owner->BattleTarget();
    // A missing target counts as dead, so losing it ends the fight as Done, not as Fail.
    return !target || target->IsDead();
}

void AICharacterBattlePhaseControllerNode::Load(const XmlNode& element) {
    AICharacterBattleNode::Load(element);
    // Phases index the children in the order they were added, so moving an element in the XML
    // changes which phase it serves.
    for (const XmlNode& child : element.children) AddChild(load_wrapped_node(child));
}

void AICharacterBattlePhaseControllerNode::Reset() {
    AICharacterBattleNode::Reset();
    current_phase = -1;
}

void AICharacterBattlePhaseControllerNode::OnStart() {
    if (!join_battle()) return;
    owner->StartBattle(Vec3(0), Surroundings::DirectionToBattleTarget(*owner));
    update_phase();
}

AIBehaviorStatus AICharacterBattlePhaseControllerNode::OnUpdate() {
    if (status == Fail || is_target_too_far() || childs.empty() || owner->IsDead()) return Fail;
    if (is_target_dead()) return status = Done;
    update_phase();
    // When update_phase finds no child it sets current_phase to -1 and status to Fail together;
    // this test keeps -1 from being used as an index. The child's own result is dropped, so a
    // failing child doesn't end the fight.
    if (status != Fail) childs[static_cast<std::size_t>(current_phase)]->Update();
    return status;
}

void AICharacterBattlePhaseControllerNode::update_phase() {
    const int phase = owner->CurrentBattlePhase();
    if (current_phase != -1 && current_phase == phase) return;
    // The old child is stopped before current_phase changes, while its index is still known.
    if (current_phase != -1) childs[static_cast<std::size_t>(current_phase)]->OnStop();

    // With two children, phases 0 and 1 have a node; phase 2 has none, which makes the whole fight
    // fail.
    const bool has_child = phase < std::ssize(childs);
    current_phase = has_child ? phase : -1;
    if (current_phase == -1) status = Fail;
    if (!has_child)
        GameLog::Error("AICharacterBattlePhaseControllerNode::update_phase: can't find phase node " +
                       std::to_string(phase) + " for " + std::to_string(owner->CharacterId()));
}

void AICharacterBattleSequenceNode::Load(const XmlNode& element) {
    AICharacterBattleNode::Load(element);
    attack_node = add_wrapped(element, "AttackNode");
    if (!attack_node) return GameLog::Error("AIHumanBattleSequenceNode::Load Can't load AttackNode");
    rest_node = add_wrapped(element, "RestNode");
    follow_target = parseParameterBool(element, "follow_target", follow_target);
    check_obstacles = parseParameterBool(element, "check_obstacles", check_obstacles);
    attack_time_range = parseParameterRangeFloat(element, "attack_time", attack_time_range);
}

void AICharacterBattleSequenceNode::OnStart() {
    // Must come first: without an attack node join_battle is not reached, and a Running left from
    // before would let OnUpdate use the null node.
    status = Fail;
    if (!attack_node || !join_battle()) return;
    check_timer.Start(Surroundings::kCheckWayTime);
    no_target_in_battle_time = 0;
    const Vec3 to_target = Surroundings::DirectionToBattleTarget(*owner);
    const bool is_near = Surroundings::DistanceToBattleTarget(*owner) < owner->AttackDistance();
    owner->StartBattle(is_near ? Vec3(0) : to_target, to_target);
    begin_attacks();
}

AIBehaviorStatus AICharacterBattleSequenceNode::OnUpdate() {
    // After the start, fail_distance counts only with follow_target. Without it, the fight ends as
    // Done once the target has stayed out of battle too long.
    if (status == Fail || (follow_target && is_target_too_far()) || owner->IsDead()) return Fail;
    // The order matters: has_waited_in_vain uses the target without a null check, and
    // is_target_dead has ruled out a missing one by then.
    if (is_target_dead() || (!follow_target && has_waited_in_vain())) return status = Done;
    if (check_obstacles && check_timer.Tick()) check_way();

    if (!is_resting || !rest_node)
        update_attacks();
    else if (rest_node->Update() != Running)
        begin_attacks();
    return status;
}

bool AICharacterBattleSequenceNode::has_waited_in_vain() {
    const bool fights = owner->BattleTarget()->InBattle();
    // One frame with the target in battle sets the count back to 0, so only an unbroken wait of
    // more than 3 seconds ends the fight.
    no_target_in_battle_time = fights ? 0 : no_target_in_battle_time + engine::Clock::Delta();
    return no_target_in_battle_time > kMaxWaitForTarget;
}

void AICharacterBattleSequenceNode::check_way() {
    // Tick stays true once the time is over, so without this restart the path would be measured
    // every frame.
    check_timer.Start(Surroundings::kCheckWayTime);
    owner->CalculatePathLength(
        owner->Position(), owner->BattleTargetPosition(), [this](bool found, float length) {
            if (!found || !owner->CurrentCharacter()) return;
            const float straight = Surroundings::DistanceToBattleTarget(*owner);
            const float touching = owner->CurrentCharacter()->Radius() + owner->BattleTarget()->Radius();
            // The fight fails only if the path is longer than the straight line by more than
            // kMaxDetour. Fighters closer than their two radii plus that allowance are spared the
            // test, and a path that isn't found changes nothing.
            if (straight >= touching + Surroundings::kMaxDetour &&
                length > straight + Surroundings::kMaxDetour)
                status = Fail;
        });
}

void AICharacterBattleSequenceNode::begin_attacks() {
    is_resting = false;
    timer = 0;
    // Drawn anew for each turn of attacks.
    attack_time = attack_time_range.Rand();
    owner->UpdateBattlePosition();
}

void AICharacterBattleSequenceNode::update_attacks() {
    timer += engine::Clock::Delta();
    // Only a Done from the attack node can lead to a rest, so a running attack is not cut off.
    // With an attack_time of 5, a Done at 4.2 s lets the attacks go on and one at 5.6 s brings the
    // rest. A stunned target brings it sooner.
    if (attack_node->Update() != Done || attack_time <= 0) return;
    const CharacterBase* target = owner->BattleTarget();
    if (timer < attack_time && !(target && target->IsStunned())) return;
    is_resting = true;
    attack_node->OnStop();
    owner->ResetBattlePosition();
}

void AICharacterBattleMoveAction::Load(const XmlNode& element) {
    min_distance_sqr = squared(parseParameterFloat(element, "min_distance", -1));
    // This one is not squared: "4" stops at 2 m.
    attack_distance_sqr = parseParameterFloat(element, "distance", -1);
    if (attack_distance_sqr <= 0) {
        RangeFloat range{-1, -1};
        if (attack_distance_sqr < 0) range = parseParameterRangeFloat(element, "distance_range", range);
        // Drawn once at loading, so each run of this node keeps the same distance; a draw of 2.5
        // is stored as 6.25. If the result is not above 0, the fighter's own attack distance is
        // looked up at each update instead.
        attack_distance_sqr = squared(range.Rand());
        use_attack_distance = attack_distance_sqr <= 0;
    }
    move_look_to_target = parseParameterBool(element, "move_look_to_target", move_look_to_target);
    use_battle_positions = parseParameterBool(element, "use_battle_positions", use_battle_positions);
}

void AICharacterBattleMoveAction::OnStop() {
    AICharacterAction::OnStop();
    // Ends the block that OnUpdate may have started; nothing else in this node does.
    owner->EndBlock();
}

void AICharacterBattleMoveAction::OnStart() {
    status = owner->IsBattleReady() ? Running : Fail;
    if (status == Fail) return;
    stuck_timer = 0;
    // Not a real position: unless the fighter stands near the origin, the first is_stuck call
    // replaces it with where he is.
    last_position = Vec3(0);
    owner->BattleLookToTarget();
}

AIBehaviorStatus AICharacterBattleMoveAction::OnUpdate() {
    const CharacterBase* target = owner->BattleTarget();
    if (status == Fail || !target) return Fail;
    if (target->IsAttackInProgress()) owner->StartBlock();

    const float stop_sqr = use_attack_distance ? owner->AttackDistanceSqr() : attack_distance_sqr;
    const bool to_slot = goes_to_slot(stop_sqr);
    const Vec3 to_goal = (to_slot ? owner->BattlePosition() : target->Position()) - owner->Position();
    // With min_distance 2 the limit is 4: at 1.5 m the square is 2.25, so he backs off. The unset
    // -1 is below every square and never causes it.
    const bool backs_off = !to_slot && SqrLength(to_goal) < min_distance_sqr;
    if (!to_slot && !backs_off && SqrLength(to_goal) <= stop_sqr) return Done;
    // Asked only after the arrival test, so a fighter who has reached his goal is not taken for
    // stuck.
    if (is_stuck()) return Fail;

    const Vec3 way = Normalized(backs_off ? -to_goal : to_goal);
    // Having no room to back off is good enough and counts as Done; having no way forward is a
    // failure.
    if (!Surroundings::IsDirectionFree(*owner, way)) return backs_off ? Done : Fail;
    if (move_look_to_target)
        owner->BattleMove(way);
    else
        owner->BattleMove(way, way);
    return Running;
}

bool AICharacterBattleMoveAction::goes_to_slot(float stop_distance_sqr) const {
    constexpr float kRingSqr = CharacterBattle::PositionDistanceSqr;
    // The slot is a stopover for coming in from outside the ring. If he is to stop or keep away at
    // the ring or beyond it, or is already inside, he heads for the target itself.
    return use_battle_positions && owner->HasBattlePosition() && stop_distance_sqr < kRingSqr &&
           min_distance_sqr < kRingSqr &&
           SqrLength(owner->BattleTargetPosition() - owner->Position()) > kRingSqr;
}

bool AICharacterBattleMoveAction::is_stuck() {
    // Measured from the last point he got clear of, not from the last frame, so trembling on one
    // spot still counts as stuck after 2 seconds.
    if (SqrLength(owner->Position() - last_position) < kStuckDistanceSqr) {
        stuck_timer += engine::Clock::Delta();
        return stuck_timer > kMaxStuckTime;
    }
    last_position = owner->Position();
    stuck_timer = 0;
    return false;
}

void AICharacterBattleKeepDistanceAction::Load(const XmlNode& element) {
    min_distance_sqr = squared(parseParameterFloat(element, "min_distance", -1));
    max_distance_sqr = squared(parseParameterFloat(element, "max_distance", -1));
    time_range = parseParameterRangeFloat(element, "time_range", time_range);
    change_direction_range =
        parseParameterRangeFloat(element, "change_direction_range", change_direction_range);
}

void AICharacterBattleKeepDistanceAction::OnStart() {
    // Settled at the first start and kept for later ones.
    if (max_distance_sqr <= 0) max_distance_sqr = UtilsMath::Sqr(owner->AttackDistance());
    timer.Start(time_range.Rand());
    // Without a range the timer is never started and so never fires; direction then stays Back,
    // and between the two distances he stands still.
    if (change_direction_range.Max != -1) change_direction();
    last_position = owner->Position();
    move_delta = 0;
    force_mode = ForceMode::None;
    status = owner->IsBattleReady() ? Running : Fail;
}

AIBehaviorStatus AICharacterBattleKeepDistanceAction::OnUpdate() {
    if (status == Fail) return Fail;
    if (timer.Tick()) return Done;
    if (!owner->BattleTarget()) return Fail;
    if (change_direction_timer.Tick()) change_direction();

    const ForceMode mode = choose_mode();
    if (mode == ForceMode::Side && direction == MoveDirection::Back) return Running;  // it is far enough
    force_mode = mode;
    const Vec3 step = way(mode);
    if (!Surroundings::IsDirectionFree(*owner, step)) status = Fail;

    move_delta += glm::distance(owner->Position(), last_position);
    // Once he has gone more than 0.4 m the mode is released, and the next update chooses by
    // distance alone.
    if (move_delta > kMinMoveDelta) {
        move_delta = 0;
        force_mode = ForceMode::None;
    }
    last_position = owner->Position();
    owner->BattleMove(step);
    return status;
}

void AICharacterBattleKeepDistanceAction::change_direction() {
    direction = static_cast<MoveDirection>(
        GameRandom::Rand(0, static_cast<int>(MoveDirection::Count), GameRandom::Main));
    change_direction_timer.Start(change_direction_range.Rand());
}

AICharacterBattleKeepDistanceAction::ForceMode AICharacterBattleKeepDistanceAction::choose_mode() const {
    const float distance_sqr = SqrLength(owner->BattleTargetPosition() - owner->Position());
    // A held Back wins over any distance, and a held Side gives way only to Back; Forward is not
    // held. With limits of 2 and 4 m, he starts back at 1.9 m and keeps on at 2.1 m until the mode
    // is released.
    if (force_mode == ForceMode::Back || distance_sqr < min_distance_sqr) return ForceMode::Back;
    if (force_mode == ForceMode::Side || distance_sqr < max_distance_sqr) return ForceMode::Side;
    return ForceMode::Forward;
}

Vec3 AICharacterBattleKeepDistanceAction::way(ForceMode mode) const {
    const Vec3 forward = Surroundings::DirectionToBattleTarget(*owner);
    if (mode == ForceMode::Forward) return forward;
    if (direction == MoveDirection::Back) return -forward;
    const Vec3 left = glm::cross(forward, engine::kUp);
    const Vec3 side = direction == MoveDirection::Left ? left : -left;
    // Side and backward together make a diagonal about 1.41 long, hence the normalizing.
    return mode == ForceMode::Back ? Normalized(side - forward) : side;
}
