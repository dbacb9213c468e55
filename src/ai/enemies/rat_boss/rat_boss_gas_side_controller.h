#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"
#include "engine/sound/sound.h"

class RatBossGasDamageZone;
namespace engine {
class Particles;
}

/// The gas on one side of the rat boss's hall. It spreads in three stages, each with a zone of its own, and
/// only the latest zone hurts. One side at most is flooded at a time.
class RatBossGasSideController : public engine::Component {
public:
    enum class GasSide { Left, Right };

    void StartGas();
    void StopGas();
    /// What is in the air always stays to fade.
    void StopGasSmooth();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;
    void Destroyed() override;

private:
    void on_level_event(std::string_view name);
    void update_loop_sound();
    void update_stage();
    void watch_damage();
    /// At once, or after it has lingered.
    void end_damage();
    void disable_damage();

    static inline std::vector<RatBossGasSideController*> controllers;

    // Times are seconds.
    GasSide side = GasSide::Left;
    float duration = 40;
    bool deactivateOnAwake = true;
    bool deactivateObjectsOnStop = false;
    std::vector<engine::Ref<engine::Particles>> particleSystems;  // the gas coming in
    std::array<float, 3> stage_delays{0, 5, 10};
    std::array<engine::Ref<RatBossGasDamageZone>, 3> stage_zones;  // any may be missing
    float damageDisableBeforeStageEnd = 3;                         // below 0 it lingers so long after the end
    engine::SoundId gasStartSound, gasLoopSound;
    float gasLoopStartDelay = 0.5f;
    float gasLoopSoundFadeOutDuration = 1;

    bool is_gas_active = false;
    float gas_timer = 0;
    int current_stage = -1;  // 0 while it only comes in
    engine::Ref<RatBossGasDamageZone> current_damage_stage;
    std::optional<float> damage_disable_delay_timer;
    bool is_gas_loop_start_pending = false;
};
