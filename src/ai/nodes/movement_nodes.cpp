/*
 * Sets goals for the controller and walks, backs, teleports or waits. The goal nodes write an
 * InteractionSetup into the owner, and the move node reads it from there, so a goal must be set
 * before a move starts. Moving then runs in the owner and reports its end through a callback that
 * writes the node's status, which OnUpdate hands on. Stepping back uses no path: it steers the
 * character directly at each update.
 */
#include "ai/nodes/movement_nodes.h"

#include "ai/nodes/surroundings.h"
#include "ai/spawners/spawn_place.h"
#include "characters/character_base.h"
#include "core/files/game_log.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/math/scene_math.h"

namespace {

constexpr float kPointDistance = 0.1f;  // from the ground, and from the enemy who has arrived
constexpr float kCheckGroundTime = 5;
constexpr float kStayDistance = 0.001f;  // less in a frame is no walking
constexpr float kMaxStayTime = 0.5f;

}  // namespace

bool AICharacterWalkablePointAction::act() {
    // When no try finds ground the node fails and the owner keeps its former goal. A success
    // replaces that goal and clears the interaction object, so the move goes to a place and
    // follows nobody.
    for (int i = 0; i < Surroundings::kPointTries; ++i) {
        const Vec3 point = getPoint();
        if (!Surroundings::NearestGround(*owner, point, kPointDistance)) continue;
        owner->SetInteractionSetup(nullptr, {point, kPointDistance, 0});
        return true;
    }
    return false;
}

void AICharacterAroundSpawnPoint::Load(const XmlNode& element) {
    max_distance = parseParameterFloat(element, "max_distance", max_distance);
}

Vec3 AICharacterAroundSpawnPoint::getPoint() const {
    // The distance is drawn evenly, not the area, so goals gather near the post: a draw of 0.25
    // with the default 10 gives 2.5.
    const float distance = GameRandom::GetValue(GameRandom::Main) * max_distance;
    return owner->DefaultPosition() + SpawnPlace::RandomDirection() * distance;
}

void AICharacterMoveAwayPoint::Load(const XmlNode& element) {
    distance_range = parseParameterRangeFloat(element, "distance_range", distance_range);
    angle_correction = parseParameterFloat(element, "angle_correction", angle_correction);
}

Vec3 AICharacterMoveAwayPoint::getPoint() const {
    const CharacterBase* other = owner->InteractedCharacter();
    // With nobody to flee from, it goes to its own rear.
    const Vec3 away = other ? owner->Position() - other->Position() : -owner->Direction();
    const float angle = GameRandom::Rand(-angle_correction, angle_correction, GameRandom::Main);
    const float distance = distance_range.Rand();
    // The direction is taken before scaling, so the drawn 4 to 10 sets the length and not the gap
    // to the other one.
    return owner->Position() + UtilsMath::GetMoveDirectionVector(UtilsMath::Turned(away, angle)) * distance;
}

void AICharacterSetDefaultPosition::Load(const XmlNode& element) {
    distance = parseParameterFloat(element, "distance", distance);
    forget_target = parseParameterBool(element, "forget_target", forget_target);
}

bool AICharacterSetDefaultPosition::act() {
    if (forget_target) owner->EndBattle();
    // Only a negative distance asks the controller. A 0 in the data counts as a real value.
    const float near_enough = distance >= 0 ? distance : owner->DefaultPositionDistance();
    owner->SetInteractionSetup(nullptr, {owner->DefaultPosition(), near_enough, 0});
    return true;
}

void AICharacterSetPoint::Load(const XmlNode& element) {
    point = parseParameterVector3(element, "point", point);
    // The zero vector doubles as the default, so a goal at the very origin is logged too. The node
    // keeps the value either way.
    if (point == Vec3(0)) GameLog::Error("AICharacterSetPoint::Load:: can't identify point");
}

bool AICharacterSetPoint::act() {
    owner->SetInteractionSetup(nullptr, {point, kPointDistance, 0});
    return true;
}

void AICharacterMoveAction::Load(const XmlNode& element) {
    mode = parseParameterMovementMode(element, "mode", mode);
    fail_distance = parseParameterFloat(element, "fail_distance", fail_distance);
    distance = parseParameterFloat(element, "distance", distance);
    move_to_target = parseParameterBool(element, "move_to_target", move_to_target);
    use_attack_distance = parseParameterBool(element, "use_attack_distance", use_attack_distance);
}

void AICharacterMoveAction::OnStart() {
    status = owner->IsMoveReady() && owner->CurrentCharacter() ? Running : Fail;
    if (status == Fail) return;
    check_ground_timer.Start(kCheckGroundTime);
    InteractionSetup setup = goal();
    // The result does not matter here, since the first walk starts in any case. OnUpdate sets out
    // anew only when the goal had to be corrected.
    drop_to_ground(setup);
    set_out(setup);
}

AIBehaviorStatus AICharacterMoveAction::OnUpdate() {
    if (status != Running) return status;
    if (fail_distance > 0 && Surroundings::IsInteractableBeyond(*owner, fail_distance)) return Fail;
    if (check_ground_timer.Tick()) {
        check_ground_timer.Start(kCheckGroundTime);
        if (InteractionSetup setup = goal(); drop_to_ground(setup)) set_out(setup);
    }
    return status;
}

InteractionSetup AICharacterMoveAction::goal() const {
    InteractionSetup setup = owner->GetInteractionSetup();
    // An explicit distance wins over use_attack_distance. Only exactly -1 means that none was
    // given.
    if (distance != -1)
        setup.Distance = distance;
    else if (use_attack_distance)
        setup.Distance = owner->AttackDistance();
    return setup;
}

bool AICharacterMoveAction::drop_to_ground(InteractionSetup& setup) {
    const Vec3 on_ground = UtilsMath::CorrectGroundPoint(setup.Position);
    if (on_ground == setup.Position) return false;
    setup.Position = on_ground;
    // The whole setup is written back, so a distance chosen by goal() reaches the owner along with
    // the corrected point.
    owner->SetInteractionSetup(owner->GetInteractionTarget(), setup);
    return true;
}

void AICharacterMoveAction::set_out(const InteractionSetup& setup) {
    const float away = glm::distance(owner->Position(), setup.Position);
    // With use_attack_distance the longest reach is enough to stop. With a setup distance of 1 and
    // a longest reach of 2, a gap of 1.8 is Done, but without the flag it walks on.
    if (away < setup.Distance || (use_attack_distance && away < owner->MaxAttackDistance())) {
        status = Done;
        return;
    }
    // The callback keeps a pointer to this node, so the node must outlive the move.
    owner->MoveTo(
        move_to_target ? owner->GetInteractionTarget() : nullptr, setup,
        mode != MovementMode::Unknown ? mode : owner->CurrentCharacter()->MoveMode(),
        [this](AutoMovementResult result) { status = result == AutoMovementResult::Done ? Done : Fail; });
}

void AICharacterMoveCheckDistanceAction::Load(const XmlNode& element) {
    AICharacterMoveAction::Load(element);
    if (fail_distance <= 0)
        GameLog::Error("AICharacterMoveCheckDistanceAction::Load: node should have fail_distance");
}

AIBehaviorStatus AICharacterMoveCheckDistanceAction::OnUpdate() {
    // This test has to come first, because the base returns a finished status before it looks at
    // fail_distance.
    return Surroundings::IsInteractableBeyond(*owner, fail_distance) ? Fail
                                                                     : AICharacterMoveAction::OnUpdate();
}

void AICharacterMoveBackAction::Load(const XmlNode& element) {
    distance = parseParameterFloat(element, "distance", distance);
    max_target_distance = parseParameterFloat(element, "max_target_distance", max_target_distance);
}

void AICharacterMoveBackAction::OnStart() {
    start_position = last_position = owner->Position();
    // Measured once at the start, so something that steps in behind it later is noticed only by
    // the stay timer.
    free_run = Surroundings::FreeRunBehind(*owner, distance);
    stay_timer = 0;
}

AIBehaviorStatus AICharacterMoveBackAction::OnUpdate() {
    CharacterBase* const character = owner->CurrentCharacter();
    if (!character) return Fail;
    const Vec3 position = owner->Position();
    // With no room at all it is Done without a step. Every way out but a missing character is
    // Done.
    if (free_run < kStayDistance || glm::distance(position, start_position) > free_run) return Done;
    if (Surroundings::IsInteractableBeyond(*owner, max_target_distance)) return Done;

    const bool stays = glm::distance(position, last_position) < kStayDistance;
    // Only an unbroken stay counts, as one real step sets the timer back to 0. With frames of 0.2
    // it reaches 0.6 in the third still one and the node ends.
    stay_timer = stays ? stay_timer + engine::Clock::Delta() : 0;
    if (stay_timer > kMaxStayTime) return Done;

    // Updated only after the comparison, or each frame would seem to be a stay.
    last_position = position;
    const IInteractable* faced = owner->Interactable();
    // The direction given is the one it faces, towards the object, and not the one it travels.
    character->MoveBack(
        faced ? UtilsMath::GetMoveDirectionVector(faced->Position() - position) : owner->CurrentDirection(),
        MovementMode::Walk);
    return Running;
}

void AICharacterTeleport::Load(const XmlNode& element) {
    point = parseParameterVector3(element, "point", point);
    look_direction = parseParameterVector3(element, "look_direction", look_direction);
    if (point == Vec3(0)) GameLog::Error("AICharacterTeleport::Load:: can't identify point");
}

void AICharacterTeleport::OnStop() {
    AICharacterInstantAction::OnStop();
    owner->ResetMove();
}

bool AICharacterTeleport::act() {
    owner->Teleport(point, look_direction, false);
    return true;
}

void AICharacterWaitAction::Load(const XmlNode& element) {
    time_range = parseParameterRangeFloat(element, "time_range", time_range);
    direction = UtilsMath::GetMoveDirectionVector(parseParameterVector3(element, "direction", direction));
}

void AICharacterWaitAction::OnStart() {
    timer.Start(time_range.Rand());
    // Stops a walk that is still under way, which would otherwise go on during the wait.
    owner->ResetMove();
    // A zero direction leaves it facing as before.
    if (direction != Vec3(0)) owner->SetDirection(direction);
}
