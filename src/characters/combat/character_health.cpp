/*
 * Changes a fighter's health and carries him through death and back. Health is kept both as a
 * number and as a share of the maximum, and setting one works out the other. Reaching zero doesn't
 * kill by itself: the caller runs Die, which has_died keeps from running twice.
 */
#include <algorithm>

#include "characters/character_base.h"
#include "characters/head_messages_controller.h"
#include "characters/states/character_state.h"
#include "characters/stats/character_stats.h"
#include "engine/base/numbers.h"

std::uint64_t CharacterBase::MaxHP() const {
    return stats->GetTotalUlongParameterValue(CharacterParameterType::Health);
}

void CharacterBase::SetHP(std::uint64_t hp) {
    current_hp = hp;
    if (hp > 0) has_died = false;
    // Without stats or with a maximum of 0 the old share stays, which also avoids dividing by
    // zero.
    if (const std::uint64_t total = stats ? MaxHP() : 0)
        hp_percent = static_cast<double>(hp) / static_cast<double>(total);
}

void CharacterBase::SetHPPercent(double percent) {
    hp_percent = percent;
    // A share that was worked out from his health must give the same health again.
    constexpr double kRoundingError = 1e-9;
    current_hp =
        engine::ToInteger<std::uint64_t>(static_cast<double>(MaxHP()) * percent + kRoundingError).value_or(0);
    if (percent <= 0) return;
    current_hp = std::max<std::uint64_t>(current_hp, 1);
    has_died = false;
}

void CharacterBase::AddHP(std::uint64_t value) {
    const std::uint64_t total = MaxHP();
    // Compares with the room left rather than the sum, which could wrap around: 95 of 100 plus 10
    // exceeds the 5 left, so he gets 100.
    SetHP(current_hp < total && value < total - current_hp ? current_hp + value : total);
}

void CharacterBase::ReduceHP(std::uint64_t delta, std::uint64_t min_value) {
    // The inner min stops the unsigned subtraction at 0: 5 less 20 gives 0, or 1 with a min_value
    // of 1.
    SetHP(std::max(current_hp - std::min(current_hp, delta), min_value));
}

void CharacterBase::Die() {
    if (has_died) return;
    has_died = true;
    DisableBattleMode();
    StopAutoMovement();
    // Else the physics step does it, when he has slid to his place.
    if (!is_forced_to_move()) SetCollisionEnabled(false);

    if (IsInState(CharacterStateType::Knockout) && currentState->IsRunning())
        SetDieColliderEnabled(true);
    else
        setState(CharacterStateType::Die, true);

    if (head_messages_controller) head_messages_controller->Clear();
    onDie();
    event(CharacterCallback::Die).Run();
}

void CharacterBase::ForceDie() {
    // A floor of 0 kills even in god mode, where lose_health leaves 1.
    ReduceHP(HP(), 0);
    Die();
    if (currentState) currentState->ForceStart();
}

void CharacterBase::Resurrect() {
    has_died = is_restored = false;
    SetCollisionEnabled(true);
    SetDieColliderEnabled(false);
    event(CharacterCallback::Resurrect).Run();
}
