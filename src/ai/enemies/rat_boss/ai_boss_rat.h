#pragma once

#include <optional>

#include "ai/controllers/ai_beast.h"

class RatBossAI;

/// The rat boss's mind. He leaps at a player who keeps away, and has the gas flood one half of his hall after
/// the other while rats pour into the free one. The hall hears of that by level actions.
class AIBossRat : public AIBeast {
public:
    enum class RatBattlePhase { Unknown = -1, Attack, MegaJump };

    /// Null when the fighter is none.
    RatBossAI* RatBoss() const;
    /// Opens the fight; the gas follows it. The target may be null.
    void StartEntryMegaJump(CharacterBase* target, Vec3 landing_position);

    void Update() override;
    int NumBattlePhases() const override { return 2; }
    int CurrentBattlePhase() const override { return static_cast<int>(battle_phase); }
    void StartBattle(Vec3 move_direction, Vec3 look_direction) override;
    void OffBattleMode() override;

private:
    bool has_living_target() const;
    void update_mega_jump(RatBossAI& boss);
    /// False when it has come to nothing.
    bool enter_jump_phase(const RatBossAI& boss);
    void end_jump_phase(const RatBossAI& boss);

    void update_gas(const RatBossAI& boss);
    void start_gas(const RatBossAI& boss);
    void flood_side(const RatBossAI& boss, bool left);
    void stop_gas(std::string_view level_action);

    RatBattlePhase battle_phase = RatBattlePhase::Unknown;
    float mega_jump_timer = 0;  // seconds since the last one
    bool is_entry_mega_jump_in_progress = false;

    // Seconds left. The first runs before the gas has come, the second from then on.
    std::optional<float> gas_start_timer, gas_switch_timer;
    bool is_left_gas_side_active = false;
    int rat_spawn_gas_phases_used = 0;
};
