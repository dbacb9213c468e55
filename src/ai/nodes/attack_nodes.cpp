/*
 * Turns the attack nodes of a behavior tree into orders for their owner and reports how these are
 * going. Load reads the parameters, start_attack or act gives the order or refuses it, and
 * OnUpdate answers Running until the action is over. The jump attack differs: its start only
 * checks the conditions, and the order follows from OnUpdate once the owner has turned to his
 * target.
 */
#include "ai/nodes/attack_nodes.h"

#include "ai/nodes/surroundings.h"
#include "characters/character_base.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"

namespace {

constexpr float kMaxJumpAngle = 5;
constexpr RangeFloat kFlipAngle{-30, 30};

}  // namespace

AIBehaviorStatus AICharacterAttackAction::OnUpdate() {
    // A failed start stays a failure, even if the owner is busy with some other attack.
    if (status == Fail) return Fail;
    // Staggered out of his attack, he draws breath only after that.
    const CharacterBase* const character = owner->CurrentCharacter();
    const bool is_staggered = character && character->IsInState(CharacterStateType::IdleStun);
    return owner->IsAttackInProgress() || is_staggered ? Running : Done;
}

void AICharacterMeleeAttackAction::Load(const XmlNode& element) {
    num_hits = parseParameterInt(element, "num_hits", num_hits);
}

bool AICharacterMeleeAttackAction::start_attack() {
    owner->BattleLookToTarget();
    // -1 leaves the number to chance. Rand excludes its upper bound, hence the + 1: with a longest
    // combo of 3 it draws 1, 2 or 3.
    const int hits =
        num_hits != -1 ? num_hits : GameRandom::Rand(1, owner->MaxComboHits() + 1, GameRandom::Main);
    owner->StartMeleeAttack(hits, false);
    return true;
}

bool AICharacterMeleePowerAttackAction::start_attack() {
    owner->BattleLookToTarget();
    owner->StartMeleeAttack(1, true);
    return true;
}

void AICharacterRangeAttackAction::Load(const XmlNode& element) {
    chance = parseParameterFloat(element, "chance", chance);
    check_chance = parseParameterBool(element, "check_chance", check_chance);
}

bool AICharacterRangeAttackAction::start_attack() {
    // Without check_chance the chance has no say, and only a blocked way or the owner himself can
    // refuse the shot.
    if (check_chance && !GameRandom::CheckChance(chance, GameRandom::Main)) return false;
    if (!Surroundings::IsWayToBattleTargetClear(*owner)) return false;
    owner->BattleLookToTarget();
    return owner->StartRangeAttack();
}

void AICharacterJumpPowerAttackAction::Load(const XmlNode& element) {
    distance = parseParameterRangeFloat(element, "distance", distance);
    chance = parseParameterFloat(element, "chance", chance);
}

bool AICharacterJumpPowerAttackAction::start_attack() {
    // Cleared on every start, or a second run of the node would take the earlier jump for its own.
    has_jumped = false;
    return GameRandom::CheckChance(chance, GameRandom::Main) && can_jump();
}

AIBehaviorStatus AICharacterJumpPowerAttackAction::OnUpdate() {
    // Once he has jumped, the node waits like any other attack until the blow and a possible
    // stagger are over.
    if (status == Fail || has_jumped) return AICharacterAttackAction::OnUpdate();
    owner->BattleLookToTarget();
    const Vec3 to_target =
        UtilsMath::GetMoveDirectionVector(owner->BattleTargetPosition() - owner->Position());
    // Turning can take several updates. At 4 degrees off he jumps, at 5 he is still turning.
    if (UtilsMath::Angle(owner->CurrentDirection(), to_target) >= kMaxJumpAngle) return Running;
    // The target may have moved during the turn, so distance and way are checked again. The chance
    // is not rolled a second time.
    if (!can_jump()) return Fail;
    // Keeps the next update from ordering the same jump again.
    has_jumped = true;
    owner->StartMeleeAttack(1, true);
    return Running;
}

bool AICharacterJumpPowerAttackAction::can_jump() const {
    const float away = Surroundings::DistanceToBattleTarget(*owner);
    return distance.Min <= away && away <= distance.Max && Surroundings::IsWayToBattleTargetClear(*owner);
}

AIBehaviorStatus AICharacterStompAction::OnUpdate() {
    if (!owner->CurrentCharacter()) return Fail;
    // Unlike the attacks above, a stomp doesn't wait for a stagger to pass.
    return owner->IsAttackInProgress() ? Running : Done;
}

void AICharacterLookToTargetAction::Load(const XmlNode& element) {
    time_range = parseParameterRangeFloat(element, "time_range", time_range);
}

void AICharacterLookToTargetAction::OnStart() {
    status = owner->IsBattleReady() ? Running : Fail;
    if (status == Fail) return;
    timer.Start(time_range.Rand());
    // He stops walking, so that he only turns while the time runs.
    owner->ResetMove();
}

AIBehaviorStatus AICharacterLookToTargetAction::OnUpdate() {
    // The target can be lost halfway, which ends the node as a failure before the time is up.
    if (status == Fail || !owner->BattleTarget()) return Fail;
    if (timer.Tick()) return Done;
    // Taken anew on every update, so he keeps facing a target that moves.
    owner->SetDirection(Surroundings::DirectionToBattleTarget(*owner));
    return Running;
}

void AICharacterFlipAction::Load(const XmlNode& element) {
    chance = parseParameterFloat(element, "chance", chance);
}

bool AICharacterFlipAction::act() {
    CharacterBase* const character = body_with(CharacterStateType::Flip);
    if (!character || !GameRandom::CheckChance(chance, GameRandom::Main)) return false;
    const float distance = character->FlipDistance();
    // Both ends of the range are the length of his flip, so only the angle is left to vary, up to
    // 30 degrees to either side. Without a fitting point he doesn't flip and the node fails.
    const auto point = Surroundings::FindPointAroundTarget(*owner, kFlipAngle, {distance, distance});
    if (point) character->Flip(*point);
    return point.has_value();
}
