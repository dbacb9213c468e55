#include "characters/character_base.h"
#include "characters/states/character_battle_state.h"
#include "characters/states/character_layer_animator_controller.h"
#include "core/sound/sound_components.h"

void CharacterBase::OnAttackStart() {
    if (auto* battle = battle_state()) battle->OnAttackStart();
}

void CharacterBase::OnStartMove(std::string_view hit) {
    const AttackMove step = getAttackMove(hit);
    animationMove(CurrentDirection(), step.distance, step.time);
}

void CharacterBase::OnCheckAttackBlocked(std::string_view attack_type) {
    lastAttackType = getChracterAttackType(attack_type);
    if (auto* battle = battle_state(); battle && isAttackInProgress) checkHits(battle->AttackDirection());
}

void CharacterBase::OnAttackHit() {
    if (battle_state() && isAttackInProgress) need_apply_attack = true;
}

void CharacterBase::OnSimpleAttackHit(std::string_view attack_type) {
    lastAttackType = getChracterAttackType(attack_type);
    simple_hit(attack_type);
}

void CharacterBase::OnShoot(std::string_view attack_type) {
    if (!battle_state() || !isAttackInProgress || !AttackTarget()) return;
    lastAttackType = getChracterAttackType(attack_type);
    shoot(CurrentDirection());
}

void CharacterBase::OpenComboWindow() {
    if (auto* battle = battle_state()) battle->OpenComboWindow();
}

void CharacterBase::CloseBreakWindow() {
    if (auto* battle = battle_state()) battle->CloseBreakWindow();
}

void CharacterBase::OnAttackComplete() {
    CharacterBattleState* const battle = battle_state();
    if (!battle) return;
    battle->OnAttackComplete();
    event(CharacterCallback::AttackComplete).Run();
}

void CharacterBase::OnStepAnimation() {
    play_ground_sound(SoundType::Step);
}

void CharacterBase::OnRunAnimation() {
    play_ground_sound(SoundType::Run);
}

void CharacterBase::OnFall() {
    if (!is_restored) play_ground_sound(SoundType::CharacterFall);
}

void CharacterBase::OnPlaySound3D(std::string_view sound) {
    if (!is_restored) SoundManager::PlaySound3D(Position(), sound);
}

void CharacterBase::OnDeathAnimationComplete() {
    if (IsInState(CharacterStateType::Die)) characterAnimatorController->SetAnimatorEnabled(false);
}

void CharacterBase::OnStartFlip() {
    const Vec3 way = flip_point - Position();
    animationMove(way, glm::length(way), getFlipTime());
}

void CharacterBase::play_ground_sound(SoundType type) const {
    if (const auto* floor = SoundProvider::CastProvider(Position()))
        SoundManager::PlaySound3D(Position(), type, soundMaterial, floor->SoundMaterial());
}
