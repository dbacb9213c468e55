#pragma once

#include "ai/controllers/ai_human.h"

/// The executioner's mind. While the player stays near, he breaks off his attacks to have a cell opened or to
/// stomp.
class AIBossExecutioner : public AIHuman {
public:
    enum class BossBattlePhase { Unknown = -1, Attack, OpenCell, Stomp };

    /// His hall knows whether there is one left.
    void SetCanOpenCell(bool can) { can_open_cell = can; }

    void Init() override;
    void Update() override;
    int NumBattlePhases() const override { return 3; }
    int CurrentBattlePhase() const override { return static_cast<int>(battle_phase); }
    void StartBattle(Vec3 move_direction, Vec3 look_direction) override;
    void OffBattleMode() override;

private:
    void update_phase();
    void start_open_phase();
    void start_stomp_phase();
    void end_open_phase();
    void end_stomp_phase();

    BossBattlePhase battle_phase = BossBattlePhase::Unknown;
    float open_cell_delay = 0, open_cell_timer = 0;
    float stomp_delay = 0, stomp_timer = 0;
    float end_action_phase_timer = 0;
    bool can_open_cell = false;
};
