#pragma once

#include "ai/controllers/ai_beast.h"
#include "ai/controllers/ai_human.h"

/// The mind of a boss who breaks off his attacks to call helpers around the player: three times at most, and
/// never while one of the last still lives. `Mind` is that of a beast or of a human.
template <class Mind>
class MinionCaller : public Mind {
public:
    enum class BossBattlePhase { Unknown = -1, Attack, CallMinions };

    void Init() override;
    void Update() override;
    int NumBattlePhases() const override { return 2; }
    int CurrentBattlePhase() const override { return static_cast<int>(battle_phase); }
    void StartBattle(Vec3 move_direction, Vec3 look_direction) override;
    void OffBattleMode() override;

private:
    void update_phase();
    void summon();

    BossBattlePhase battle_phase = BossBattlePhase::Unknown;
    float call_delay = 0, call_timer = 0;
    int calls_num = 0;
};

using AIBossCallMinions = MinionCaller<AIBeast>;
using AIBossHumanCallMinions = MinionCaller<AIHuman>;
extern template class MinionCaller<AIBeast>;
extern template class MinionCaller<AIHuman>;

class AIBossUndead : public AIBossCallMinions {};
class AIBossSpider : public AIBossCallMinions {};
class AIBossHumanUndead : public AIBossHumanCallMinions {};
