#include "ai/controllers/ai_demon_bat.h"

#include "ai/character_info.h"
#include "characters/character_base.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "engine/scene/clock.h"

using enum AIDemonBat::BatBattlePhase;

void AIDemonBat::SetBatInfo(const DemonBatInfo& info) {
    fly_phase_time = info.FlyPhaseTime();
    ground_phase_time = info.GroundPhaseTime();
    sqr_max_player_ground_distance = info.SqrMaxPlayerGroundDistance();
}

void AIDemonBat::Init() {
    AIFlyBeast::Init();
    if (!character) return;
    for (const CharacterCallback bad_hit :
         {CharacterCallback::StunRecieve, CharacterCallback::BleedingRecieve, CharacterCallback::CritRecieve,
          CharacterCallback::FractureRecieve})
        character->GetEvent(bad_hit).Connect(connections, [this] {
            if (battle_phase == Fly) start_phase(Ground);
        });
}

void AIDemonBat::Update() {
    AIFlyBeast::Update();
    if (!IsDead() && battle_phase != Unknown && !IsHidden()) update_phase();
}

void AIDemonBat::StartBattle(Vec3 move_direction, Vec3 look_direction) {
    AIFlyBeast::StartBattle(move_direction, look_direction);
    start_phase(GameRandom::CheckChance(0.5f, GameRandom::Main) ? Fly : Ground);
}

void AIDemonBat::OffBattleMode() {
    AIFlyBeast::OffBattleMode();
    battle_phase = Unknown;
}

void AIDemonBat::update_phase() {
    phase_timer += engine::Clock::Delta();
    if (IsAttackInProgress() || character->IsStunned()) return;
    const bool is_left_behind =
        battle_phase == Ground && BattleTarget() &&
        UtilsMath::SqrLength(BattleTargetPosition() - Position()) > sqr_max_player_ground_distance;
    if (is_left_behind || phase_timer > max_phase_time) start_phase(battle_phase == Fly ? Ground : Fly);
}

void AIDemonBat::start_phase(BatBattlePhase phase) {
    battle_phase = phase;
    phase_timer = 0;
    max_phase_time = (phase == Fly ? fly_phase_time : ground_phase_time).Rand();
}
