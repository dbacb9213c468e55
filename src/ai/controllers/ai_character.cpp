/*
 * Joins the behaviours of the base class to a fighter in the scene. Each frame runs the current
 * tree, then the active mods, then the helpers. A signal that wins its switch drops the old action
 * and move and makes the sender the new goal. Most other methods pass a question or an order on to
 * the fighter, who may vanish at any time, so each checks the reference and has an answer ready
 * for when it is null.
 */
#include "ai/controllers/ai_character.h"

#include <algorithm>

#include "characters/character_base.h"

// The fighter must be set before this runs: without one, no event is connected, and
// `is_attack_in_progress` would not be cleared by the end of a melee attack.
void AICharacter::Init() {
    move_data.State = MoveState::Unknown;
    actionData.State = ActionState::Unknown;
    if (!character) return;
    character->GetEvent(CharacterCallback::MeleeAttackEnd).Connect(connections, [this] { ResetAttack(); });
}

void AICharacter::Update() {
    if (IsDead()) {
        // Stops a move that was under way at death. Tree, mods and helpers still waiting to appear
        // get no more updates.
        if (moveState() == MoveState::Moving) ResetMove();
        return;
    }
    updateCurrentTree();
    checkBehaviorMods();
    update_minions();
}

void AICharacter::Signal(CharacterBase* sender, AISignalType signal) {
    // `IsDead` comes before the comparison: past it the fighter exists, so a null sender is not
    // mistaken for himself.
    if (!IsSignalsEnabled() || IsDead() || sender == character) return;
    if (!IsAggressive() && (signal == AISignalType::FightSound || signal == AISignalType::Agro)) return;
    // The switch comes first, so a refused signal leaves the present action and goal untouched.
    if (!HasBehaviour(signal) || !setBehavior(signal, true)) return;

    ResetAction();
    // Before the new goal is set, because it would wipe that goal as well.
    ResetMove();
    // A trigger's signal comes from nowhere, so there is nowhere to go.
    SetInteractionSetup(nullptr, {sender ? sender->Position() : Position(), 1, 0});
    interactable = sender;
    interactedCharacter = sender;
    // Last, because `onSignal` reads `interactedCharacter`.
    onSignal(signal);
}

void AICharacter::onSignal(AISignalType signal) {
    if (signal == AISignalType::Attack) SetBattleTarget(interactedCharacter);
}

CharacterBase* AICharacter::CurrentCharacter() const {
    return character;
}

void AICharacter::SetCurrentCharacter(CharacterBase* fighter) {
    character = fighter;
}

// A fighter who is gone counts as dead, which lets callers use this as their null check.
bool AICharacter::IsDead() const {
    return !character || character->IsDead();
}

std::uint64_t AICharacter::HP() const {
    return character ? character->HP() : 0;
}

double AICharacter::HPPercent() const {
    return character ? character->HPPercent() : 0;
}

Vec3 AICharacter::Position() const {
    return character ? character->Position() : Vec3(0);
}

Vec3 AICharacter::Direction() const {
    return character ? character->TargetDirection() : engine::kForward;
}

Vec3 AICharacter::CurrentDirection() const {
    return character ? character->CurrentDirection() : engine::kForward;
}

bool AICharacter::IsHidden() const {
    return character && character->IsHidden();
}

float AICharacter::WallRadius() const {
    return character ? character->WallColliderRadius() : 0;
}

float AICharacter::AttackDistance() const {
    return character ? character->AttackDistance() : 1.2f;
}

// The fallback is the square of the one in `AttackDistance`, 1.2 * 1.2 = 1.44; change both
// together.
float AICharacter::AttackDistanceSqr() const {
    return character ? character->AttackDistanceSqr() : 1.44f;
}

float AICharacter::MaxAttackDistance() const {
    return character ? character->MaxAttackDistance() : 1.4f;
}

int AICharacter::MaxComboHits() const {
    return character ? character->NumComboHits() : 1;
}

bool AICharacter::IsTargetVisible(const CharacterBase* target, bool ignore_characters) const {
    return character && target && character->IsTargetVisible(target, ignore_characters);
}

int AICharacter::FindTargets(float distance, std::span<CharacterBase*> targets) {
    return character ? character->FindTargets(distance, targets) : 0;
}

// Zero can also mean that there is no fighter, so it does not prove that the target is near.
float AICharacter::DistanceToTarget(const CharacterBase& target) const {
    return character ? character->DistanceToTarget(target) : 0;
}

void AICharacter::Teleport(Vec3 position, Vec3 look_direction, bool override_default_position) {
    // The post moves even when there is no fighter to teleport.
    if (override_default_position) default_position = position;
    if (character) character->Teleport(position, look_direction);
}

void AICharacter::SetDirection(Vec3 direction) {
    if (character) character->SetDirection(direction);
}

void AICharacter::SetStartHidden(bool hidden, int variant, bool use_teleport_effect, float start_delay) {
    if (character) character->SetStartHidden(hidden, variant, use_teleport_effect, start_delay);
}

void AICharacter::Idle() {
    if (character) character->Idle();
}

void AICharacter::ForceDie() {
    if (character) character->ForceDie();
}

void AICharacter::SetDefaultPositionDistance(float distance) {
    // A negative distance becomes zero: -2 is stored as 0.
    default_position_distance = std::max(distance, 0.f);
}
