/*
 * Runs the executioner's battle phases on top of a human's mind. In Attack, two timers with random
 * delays compete to start OpenCell or Stomp. The fighter's events end these phases: MinionCallEnd
 * also runs the level action that calls helpers, while a finished attack or a stun ends a stomp.
 * His death runs a level action too.
 */
#include "ai/controllers/ai_boss_executioner.h"

#include "characters/character_base.h"
#include "engine/scene/clock.h"
#include "levels/level_events.h"

namespace {

constexpr RangeFloat kOpenDelay{1, 3};
constexpr RangeFloat kStompDelay{5, 10};
constexpr float kMaxActionTime = 4;
constexpr float kMaxActionDistance = 6;

}  // namespace

void AIBossExecutioner::Init() {
    AIHuman::Init();
    open_cell_delay = kOpenDelay.Rand();
    stomp_delay = kStompDelay.Rand();
    if (!character) return;
    using enum CharacterCallback;
    character->GetEvent(MinionCallEnd).Connect(connections, [this] { end_open_phase(); });
    character->GetEvent(AttackComplete).Connect(connections, [this] { end_stomp_phase(); });
    character->GetEvent(StunRecieve).Connect(connections, [this] { end_stomp_phase(); });
    character->GetEvent(Die).Connect(connections,
                                     [] { LevelEvents::RunLevelAction(LevelTriggerEvents::BossDie); });
}

void AIBossExecutioner::Update() {
    AIHuman::Update();
    // A fighter who is gone counts as dead, so `update_phase` may use `character` unchecked.
    if (!IsDead() && !IsHidden()) update_phase();
}

void AIBossExecutioner::StartBattle(Vec3 move_direction, Vec3 look_direction) {
    AIHuman::StartBattle(move_direction, look_direction);
    battle_phase = BossBattlePhase::Attack;
}

void AIBossExecutioner::OffBattleMode() {
    AIHuman::OffBattleMode();
    battle_phase = BossBattlePhase::Unknown;
}

void AIBossExecutioner::update_phase() {
    const float seconds = engine::Clock::Delta();
    if (battle_phase != BossBattlePhase::Attack) {
        end_action_phase_timer += seconds;
        // A way out when the event that should end the phase does not come: after four seconds he
        // attacks again.
        if (end_action_phase_timer > kMaxActionTime) battle_phase = BossBattlePhase::Attack;
        return;
    }
    open_cell_timer += seconds;
    stomp_timer += seconds;
    if (IsAttackInProgress() || character->IsStunned()) return;
    // The cell goes first when both are due. With 2.1 seconds over a delay of 2 and 5.5 over 5,
    // this frame tries the cell; the stomp timer keeps its 5.5.
    if (open_cell_timer > open_cell_delay)
        start_open_phase();
    else if (stomp_timer > stomp_delay)
        start_stomp_phase();
}

// The timer restarts and a new delay is drawn even if the phase cannot begin. A failed try
// therefore waits its one to three seconds again and leaves the next frame free for a stomp that
// is due.
void AIBossExecutioner::start_open_phase() {
    open_cell_delay = kOpenDelay.Rand();
    open_cell_timer = end_action_phase_timer = 0;
    if (can_open_cell && is_target_within(kMaxActionDistance)) battle_phase = BossBattlePhase::OpenCell;
}

void AIBossExecutioner::start_stomp_phase() {
    stomp_delay = kStompDelay.Rand();
    stomp_timer = end_action_phase_timer = 0;
    if (is_target_within(kMaxActionDistance)) battle_phase = BossBattlePhase::Stomp;
}

void AIBossExecutioner::end_open_phase() {
    LevelEvents::RunLevelAction(LevelTriggerEvents::BossCallMinions);
    battle_phase = BossBattlePhase::Attack;
}

// Both events can also come outside of a stomp; the check keeps them from cutting OpenCell short.
void AIBossExecutioner::end_stomp_phase() {
    if (battle_phase == BossBattlePhase::Stomp) battle_phase = BossBattlePhase::Attack;
}
