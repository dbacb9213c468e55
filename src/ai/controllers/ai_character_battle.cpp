#include "ai/controllers/ai_character.h"
#include "characters/game_player.h"
#include "characters/player.h"

CharacterBase* AICharacter::BattleTarget() const {
    return battle_target;
}

Vec3 AICharacter::BattleTargetPosition() const {
    return battle_target ? battle_target->Position() : Vec3(0);
}

bool AICharacter::is_target_within(float distance) const {
    return battle_target && glm::distance(Position(), BattleTargetPosition()) <= distance;
}

bool AICharacter::IsBattleTargetArePlayer() const {
    return battle_target && BattleTarget() == GamePlayer::Player();
}

void AICharacter::SetBattleTarget(CharacterBase* target) {
    is_battle_ready = target;
    if (!target) return;
    battle_target = target;
    SetBattleMove();
}

void AICharacter::SetBattleMove() {
    if (!character) return;
    character->SetAttackTarget(battle_target);
    if (battle_target) SetInteractionSetup(BattleTarget(), battle_target->GetInteractionSetup(*character));
}

void AICharacter::ClearBattleTarget() {
    battle_target = nullptr;
    is_battle_ready = false;
    if (character) character->SetAttackTarget(nullptr);
}

void AICharacter::EndBattle() {
    ClearBattleTarget();
    interactedCharacter = nullptr;
}

void AICharacter::SetBattle() {
    if (character && battle_target) character->SetBattle(*battle_target);
}

void AICharacter::LeaveBattle() {
    if (character) character->LeaveBattle();
}

void AICharacter::StartBattle(Vec3 move_direction, Vec3 look_direction) {
    if (character) character->EnableBattleMode(move_direction, look_direction, MovementMode::Walk);
}

void AICharacter::OffBattleMode() {
    if (character) character->OffBattleMode();
}

void AICharacter::BattleMove(Vec3 move_direction) {
    if (character) character->BattleMode(move_direction, MovementMode::Walk);
}

void AICharacter::BattleMove(Vec3 move_direction, Vec3 look_direction) {
    if (character) character->BattleMode(move_direction, look_direction, MovementMode::Walk);
}

void AICharacter::BattleLookToTarget() {
    if (battle_target) BattleMove(Vec3(0));
}

void AICharacter::UpdateBattlePosition() {
    if (character) character->UpdateBattlePosition();
}

void AICharacter::ResetBattlePosition() {
    if (character) character->ResetBattlePosition();
}

bool AICharacter::HasBattlePosition() const {
    return character && character->HasBattlePosition();
}

Vec3 AICharacter::BattlePosition() const {
    return character && character->AttackTarget() ? character->BattlePosition() : BattleTargetPosition();
}

void AICharacter::StartMeleeAttack(int num_hits, bool is_power_attack) {
    if (!character || !battle_target) return;
    character->MeleeAttack(battle_target, num_hits, is_power_attack, on_attack_start());
}

void AICharacter::StartStompAttack() {
    if (character && battle_target) character->StompAttack(battle_target, on_attack_start());
}

bool AICharacter::StartRangeAttack() {
    if (!character || !battle_target || !character->CanStartRangeAttack()) return false;
    character->RangeAttack(battle_target, on_attack_start());
    return true;
}

OnActionResult AICharacter::on_attack_start() {
    return [this](ActionResult result) { is_attack_in_progress = result == ActionResult::Started; };
}
