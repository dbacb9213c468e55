#include "ai/enemies/rat_boss/rat_boss_gas_side_controller.h"

#include "ai/enemies/rat_boss/rat_boss_gas_damage_zone.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "engine/drawing/particles.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "levels/level_events.h"

namespace {

using engine::Particles;

std::vector<Particles*> particles_of(const engine::Component* holder) {
    if (!holder) return {};
    return holder->Object().FindAllBelow<Particles>(engine::Inactive::Included);
}

void play_below(const engine::Component* holder) {
    for (Particles* particles : particles_of(holder)) {
        particles->loops = true;
        particles->Object().SetActive(true);
        particles->Play();
    }
}

void stop_below(const engine::Component* holder) {
    for (Particles* particles : particles_of(holder)) particles->Stop();
}

}  // namespace

void RatBossGasSideController::StartGas() {
    for (RatBossGasSideController* controller : controllers) controller->StopGas();
    is_gas_active = true;
    current_stage = 0;
    if (gasStartSound) SoundManager::PlaySound3D(Object().Position(), gasStartSound);
    is_gas_loop_start_pending = static_cast<bool>(gasLoopSound);
    update_loop_sound();
    disable_damage();
    for (const auto& particles : particleSystems) play_below(particles);
}

void RatBossGasSideController::StopGas() {
    StopGasSmooth();
    if (!deactivateObjectsOnStop) return;
    for (const auto& particles : particleSystems)
        if (particles) particles->Object().SetActive(false);
    for (const auto& zone : stage_zones)
        if (zone) zone->Object().SetActive(false);
}

void RatBossGasSideController::StopGasSmooth() {
    is_gas_active = is_gas_loop_start_pending = false;
    gas_timer = 0;
    current_stage = -1;
    SoundManager::StopSoundLoopFade(Object(), gasLoopSoundFadeOutDuration);
    end_damage();
    for (const auto& particles : particleSystems) stop_below(particles);
    for (const auto& zone : stage_zones) stop_below(zone);
}

void RatBossGasSideController::Describe(engine::Fields& fields) {
    fields("side", side);
    fields("duration", duration);
    fields("deactivateOnAwake", deactivateOnAwake);
    fields("deactivateObjectsOnStop", deactivateObjectsOnStop);
    fields("particleSystems", particleSystems);
    fields("stageOneDelay", stage_delays[0]);
    fields("stageTwoDelay", stage_delays[1]);
    fields("stageThreeDelay", stage_delays[2]);
    fields.Optional("stageOneZone", stage_zones[0]);
    fields.Optional("stageTwoZone", stage_zones[1]);
    fields.Optional("stageThreeZone", stage_zones[2]);
    fields("damageDisableBeforeStageEnd", damageDisableBeforeStageEnd);
    fields("gasStartSound", gasStartSound);
    fields("gasLoopSound", gasLoopSound);
    fields("gasLoopStartDelay", gasLoopStartDelay);
    fields("gasLoopSoundFadeOutDuration", gasLoopSoundFadeOutDuration);
}

void RatBossGasSideController::Created() {
    if (deactivateOnAwake) StopGas();
    LevelEvents::ConnectToBoth(connections, [this](std::string_view name) { on_level_event(name); });
    controllers.push_back(this);
}

void RatBossGasSideController::Started() {
    if (Player* player = GamePlayer::Player())
        player->GetEvent(CharacterCallback::Die).Connect(connections, [this] { StopGasSmooth(); });
}

void RatBossGasSideController::Update() {
    if (damage_disable_delay_timer) {
        *damage_disable_delay_timer -= engine::Clock::Delta();
        if (*damage_disable_delay_timer <= 0) disable_damage();
    }
    if (!is_gas_active) return;
    gas_timer += engine::Clock::Delta();
    update_loop_sound();
    if (gas_timer >= duration) return StopGas();
    update_stage();
    watch_damage();
}

void RatBossGasSideController::Destroyed() {
    SoundManager::StopSoundLoop(Object());
    std::erase(controllers, this);
}

void RatBossGasSideController::on_level_event(std::string_view name) {
    using namespace LevelTriggerEvents;
    if (name == (side == GasSide::Left ? RatBossGasLeft : RatBossGasRight)) StartGas();
    if (name == RatBossGasFadeStop) StopGasSmooth();
    if (name == RatBossGasStop) StopGas();
}

void RatBossGasSideController::update_loop_sound() {
    if (!is_gas_loop_start_pending || gas_timer < gasLoopStartDelay) return;
    is_gas_loop_start_pending = false;
    SoundManager::PlaySound3DLooped(Object(), gasLoopSound);
}

void RatBossGasSideController::update_stage() {
    std::size_t stage = stage_delays.size();
    while (stage > 0 && gas_timer < stage_delays[stage - 1]) --stage;
    if (static_cast<int>(stage) == current_stage) return;
    current_stage = static_cast<int>(stage);

    disable_damage();
    current_damage_stage = stage_zones[stage - 1];
    if (!current_damage_stage) return;
    current_damage_stage->Object().SetActive(true);
    current_damage_stage->SetDamageEnabled(true);
    play_below(current_damage_stage);
}

void RatBossGasSideController::watch_damage() {
    if (!current_damage_stage || damage_disable_delay_timer) return;
    if (!current_damage_stage->HasEmittingParticles()) return end_damage();
    if (damageDisableBeforeStageEnd >= 0 && gas_timer >= duration - damageDisableBeforeStageEnd)
        disable_damage();
}

void RatBossGasSideController::end_damage() {
    if (damageDisableBeforeStageEnd >= 0 || !current_damage_stage) return disable_damage();
    // One stop often follows another; the first counts.
    if (!damage_disable_delay_timer) damage_disable_delay_timer = -damageDisableBeforeStageEnd;
}

void RatBossGasSideController::disable_damage() {
    damage_disable_delay_timer.reset();
    current_damage_stage = nullptr;
    for (const auto& zone : stage_zones)
        if (zone) zone->SetDamageEnabled(false);
}
