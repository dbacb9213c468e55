/*
 * Adds a phase of calling helpers to a beast's or a human's mind. In the Attack phase a timer runs
 * while no helper lives; once it is due and the target is near, the phase becomes CallMinions. The
 * fighter's MinionCallStart event then brings the helpers, and MinionCallEnd or a stun leads back
 * to Attack.
 */
#include "ai/controllers/ai_boss_call_minions.h"

#include "characters/character_base.h"
#include "engine/scene/clock.h"

namespace {

constexpr RangeFloat kFirstCallDelay{10, 15};
constexpr RangeFloat kCallDelay{5, 9};
constexpr int kMaxCalls = 3;
constexpr float kMaxCallDistance = 6;

constexpr RangeInt kMinionsCount{2, 4};  // never 4
constexpr RangeFloat kMinionsDistance{1.5f, 2};
constexpr RangeFloat kMinionsDelay{0.1f, 0.7f};

}  // namespace

template <class Mind>
void MinionCaller<Mind>::Init() {
    Mind::Init();
    call_delay = kFirstCallDelay.Rand();
    CharacterBase* const boss = Mind::character;
    if (!boss) return;
    boss->GetEvent(CharacterCallback::MinionCallStart).Connect(Mind::connections, [this] { summon(); });
    boss->GetEvent(CharacterCallback::MinionCallEnd).Connect(Mind::connections, [this] {
        battle_phase = BossBattlePhase::Attack;
    });
}

template <class Mind>
void MinionCaller<Mind>::Update() {
    Mind::Update();
    // `update_phase` uses the fighter unchecked; this test also covers one who is gone, since he
    // counts as dead.
    if (!Mind::IsDead()) update_phase();
}

template <class Mind>
void MinionCaller<Mind>::StartBattle(Vec3 move_direction, Vec3 look_direction) {
    Mind::StartBattle(move_direction, look_direction);
    battle_phase = BossBattlePhase::Attack;
}

// `calls_num` and `call_timer` are kept, so the limit of three calls spans all battles, not each
// one.
template <class Mind>
void MinionCaller<Mind>::OffBattleMode() {
    Mind::OffBattleMode();
    battle_phase = BossBattlePhase::Unknown;
}

template <class Mind>
void MinionCaller<Mind>::update_phase() {
    const bool is_stunned = Mind::character->IsStunned();
    // A stun cuts the gesture off, and its end is never told.
    if (battle_phase == BossBattlePhase::CallMinions && is_stunned) battle_phase = BossBattlePhase::Attack;
    if (battle_phase != BossBattlePhase::Attack || Mind::IsHidden()) return;
    if (calls_num == kMaxCalls || Mind::LiveMinions() > 0) return;

    call_timer += engine::Clock::Delta();
    // A call that falls due during an attack or a stun is put off, not lost: the timer keeps its
    // value.
    if (Mind::IsAttackInProgress() || is_stunned || call_timer <= call_delay) return;
    if (!Mind::is_target_within(kMaxCallDistance)) return;
    battle_phase = BossBattlePhase::CallMinions;
    call_timer = 0;
    call_delay = kCallDelay.Rand();
}

template <class Mind>
void MinionCaller<Mind>::summon() {
    const CharacterBase* target = Mind::BattleTarget();
    if (!target) return;
    // Counted here and not when the phase begins, so a gesture that is cut short before its event,
    // or that finds no target, uses up no call.
    ++calls_num;
    Mind::instantiateMinionsAround(kMinionsCount.Rand(), target->Object(), target->CurrentDirection(),
                                   kMinionsDistance, kMinionsDelay);
}

// The template's bodies live in this file, so another `Mind` needs its own line here.
template class MinionCaller<AIBeast>;
template class MinionCaller<AIHuman>;
