#pragma once

#include "ai/controllers/ai_beast.h"

class DemonBatInfo;

/// The bat's mind. It fights in the air and on foot by turns; a bad hit brings it down, and a fleeing player
/// makes it take off.
class AIDemonBat : public AIFlyBeast {
public:
    enum class BatBattlePhase { Unknown = -1, Fly, Ground };

    void SetBatInfo(const DemonBatInfo& info);

    void Init() override;
    void Update() override;
    int NumBattlePhases() const override { return 2; }
    int CurrentBattlePhase() const override { return static_cast<int>(battle_phase); }
    void StartBattle(Vec3 move_direction, Vec3 look_direction) override;
    void OffBattleMode() override;

private:
    void update_phase();
    void start_phase(BatBattlePhase phase);

    RangeFloat fly_phase_time{15, 35}, ground_phase_time{10, 20};
    float sqr_max_player_ground_distance = 36;

    BatBattlePhase battle_phase = BatBattlePhase::Unknown;
    float max_phase_time = 0, phase_timer = 0;
};
