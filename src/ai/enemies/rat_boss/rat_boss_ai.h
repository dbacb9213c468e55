#pragma once

#include <algorithm>

#include "ai/enemies/rat_ai.h"
#include "ai/enemies/rat_boss/mega_jump_settings.h"

class RatMegaJumpState;

/// A rat as big as an ox, who can leap out of sight and come down on the player. When he does, and what the
/// hall does meanwhile, is up to his mind; the numbers for that stand here, in his template.
class RatBossAI : public RatAI {
public:
    // Nothing while he jumps already.
    /// To land beside his target.
    void StartMegaJump();
    void StartMegaJump(Vec3 landing_position);
    bool IsMegaJumpInProgress() const;
    void OnMegaJumpTakeoff() override;
    int DieVariantsCount() const override { return 1; }
    /// He has crashed to the ground, dead.
    void OnAreaHit() override;

    /// Whether he is aggressive and hears signals once he has landed.
    bool FightEnabledAfterMegaJump() const { return fight_enabled_after_mega_jump; }
    void SetFightEnabledAfterMegaJump(bool enabled) { fight_enabled_after_mega_jump = enabled; }

    // Metres and seconds.
    float MegaJumpMinDistance() const { return std::max(megaJumpMinDistance, 0.0f); }
    float MegaJumpCooldown() const { return std::max(megaJumpCooldown, 0.0f); }
    float GasStartDelayAfterEntryJump() const { return std::max(gasStartDelayAfterEntryJump, 0.0f); }
    float GasSideDuration() const { return std::max(gasSideDuration, 0.0f); }
    /// So many times the gas brings rats with it.
    int RatSpawnGasPhaseCount() const { return std::max(ratSpawnGasPhaseCount, 0); }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Destroyed() override;

private:
    void start_jump(std::optional<Vec3> landing_position);

    MegaJumpSettings jump;
    float megaJumpMinDistance = 4, megaJumpCooldown = 5;
    float gasStartDelayAfterEntryJump = 5, gasSideDuration = 40;
    int ratSpawnGasPhaseCount = 3;

    RatMegaJumpState* jump_state = nullptr;  // until he is first active
    bool fight_enabled_after_mega_jump = true;
};
