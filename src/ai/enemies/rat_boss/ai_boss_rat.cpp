#include "ai/enemies/rat_boss/ai_boss_rat.h"

#include <utility>

#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"
#include "engine/scene/clock.h"
#include "levels/level_events.h"

using LevelEvents::RunLevelAction;
using namespace LevelTriggerEvents;

RatBossAI* AIBossRat::RatBoss() const {
    return dynamic_cast<RatBossAI*>(CurrentCharacter());
}

void AIBossRat::StartEntryMegaJump(CharacterBase* target, Vec3 landing_position) {
    RatBossAI* const boss = RatBoss();
    if (!boss || boss->IsMegaJumpInProgress()) return;
    ResetMove();
    if (target && !target->IsDead()) {
        SetBattleTarget(target);
        const Vec3 to_target = UtilsMath::GetMoveDirectionVector(target->Position() - Position());
        StartBattle(Vec3(0), to_target != Vec3(0) ? to_target : CurrentDirection());
    }
    boss->StartMegaJump(landing_position);
    is_entry_mega_jump_in_progress = enter_jump_phase(*boss);
}

void AIBossRat::Update() {
    RatBossAI* const boss = RatBoss();
    if (boss && is_entry_mega_jump_in_progress) return update_mega_jump(*boss);
    AIBeast::Update();
    if (!boss) return;
    update_mega_jump(*boss);
    update_gas(*boss);
}

void AIBossRat::StartBattle(Vec3 move_direction, Vec3 look_direction) {
    AIBeast::StartBattle(move_direction, look_direction);
    if (battle_phase != RatBattlePhase::Unknown) return;
    battle_phase = RatBattlePhase::Attack;
    if (const RatBossAI* boss = RatBoss()) mega_jump_timer = boss->MegaJumpCooldown();
    if (IsDead()) return;
    RunLevelAction(RatBossInitialSpawnRatsLeft);
    RunLevelAction(RatBossInitialSpawnRatsRight);
}

void AIBossRat::OffBattleMode() {
    AIBeast::OffBattleMode();
    battle_phase = RatBattlePhase::Unknown;
    mega_jump_timer = 0;
    is_entry_mega_jump_in_progress = false;
    stop_gas(IsDead() ? RatBossGasFadeStop : RatBossGasStop);
}

bool AIBossRat::has_living_target() const {
    return BattleTarget() && !BattleTarget()->IsDead();
}

void AIBossRat::update_mega_jump(RatBossAI& boss) {
    if (battle_phase == RatBattlePhase::MegaJump) {
        if (!boss.IsMegaJumpInProgress()) end_jump_phase(boss);
        return;
    }
    if (battle_phase != RatBattlePhase::Attack || IsDead() || !has_living_target()) return;
    if (boss.IsHidden() || boss.IsStunned() || IsAttackInProgress()) return;

    mega_jump_timer += engine::Clock::Delta();
    if (mega_jump_timer < boss.MegaJumpCooldown()) return;
    if (glm::distance(BattleTargetPosition(), Position()) < boss.MegaJumpMinDistance()) return;
    if (!IsTargetVisible(BattleTarget(), true)) return;  // his own rats hide nobody from him
    ResetMove();
    boss.SetAttackTarget(BattleTarget());
    boss.StartMegaJump();
    enter_jump_phase(boss);
}

bool AIBossRat::enter_jump_phase(const RatBossAI& boss) {
    if (!boss.IsMegaJumpInProgress()) return false;
    battle_phase = RatBattlePhase::MegaJump;
    mega_jump_timer = 0;
    return true;
}

void AIBossRat::end_jump_phase(const RatBossAI& boss) {
    battle_phase = RatBattlePhase::Attack;
    mega_jump_timer = 0;
    if (!std::exchange(is_entry_mega_jump_in_progress, false)) return;
    rat_spawn_gas_phases_used = 0;
    gas_start_timer = boss.GasStartDelayAfterEntryJump();
    if (*gas_start_timer <= 0) start_gas(boss);
}

void AIBossRat::update_gas(const RatBossAI& boss) {
    if (IsDead() || !has_living_target()) return stop_gas(RatBossGasFadeStop);
    if (gas_start_timer) {
        *gas_start_timer -= engine::Clock::Delta();
        if (*gas_start_timer <= 0) start_gas(boss);
    } else if (gas_switch_timer) {
        *gas_switch_timer -= engine::Clock::Delta();
        if (*gas_switch_timer > 0) return;
        RunLevelAction(RatBossGasStop);
        flood_side(boss, !is_left_gas_side_active);
    }
}

void AIBossRat::start_gas(const RatBossAI& boss) {
    gas_start_timer.reset();
    flood_side(boss, GameRandom::CheckChance(0.5f, GameRandom::Main));
}

void AIBossRat::flood_side(const RatBossAI& boss, bool left) {
    is_left_gas_side_active = left;
    gas_switch_timer = boss.GasSideDuration();
    RunLevelAction(left ? RatBossGasLeft : RatBossGasRight);
    if (rat_spawn_gas_phases_used >= boss.RatSpawnGasPhaseCount()) return;
    ++rat_spawn_gas_phases_used;
    RunLevelAction(left ? RatBossSpawnRatsRight : RatBossSpawnRatsLeft);
}

void AIBossRat::stop_gas(std::string_view level_action) {
    if (gas_start_timer || gas_switch_timer) RunLevelAction(level_action);
    gas_start_timer.reset();
    gas_switch_timer.reset();
    rat_spawn_gas_phases_used = 0;
}
