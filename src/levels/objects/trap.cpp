#include "levels/objects/trap.h"

#include <cmath>
#include <memory>

#include "characters/character_base.h"
#include "characters/effects/kinds/periodic_effect.h"
#include "characters/game_player.h"
#include "core/math/amounts.h"
#include "core/math/game_random.h"
#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"

void TrapBase::Describe(engine::Fields& fields) {
    fields("trapType", trapType);
    fields("trapSound", trapSound);
}

void TrapBase::Update() {
    if (initialized || !TrapsSettingsManager::IsLoaded()) return;
    initialized = true;
    if (const TrapSettings* const settings = TrapsSettingsManager::GetSettings(trapType)) init(*settings);
}

void TrapBase::Trigger(CharacterBase* character) {
    if (!trap_settings || !GameRandom::CheckChance(trap_settings->TriggerChance, GameRandom::Main)) return;
    if (trapSound) SoundManager::PlaySound3D(Object().Position(), trapSound);
    if (!trap_settings->VFXPath.empty())
        AssetsManager::InstantiateAsync(trap_settings->VFXPath, Object().Position());
    if (character) applyTrapEffect(*character);
}

void ChestPoisonTrap::init(const TrapSettings& settings) {
    TrapBase::init(settings);
    const float multiplier =
        TrapsSettingsManager::GetDamageMultiplier(PlayerProfile::GamePlayer().PlayerStats().Level());
    initial_damage = settings.InitialDamage * multiplier;
    periodic_damage = settings.Damage * multiplier;
}

void ChestPoisonTrap::applyTrapEffect(CharacterBase& character) {
    if (character.HasPoisonInvulnerability()) return;
    if (initial_damage > 0)
        character.EffectHit(
            Damage(DamageType::Poison, Amounts::Whole(initial_damage), CharacterGroup::Unknown));

    const float period = trap_settings->Period, duration = trap_settings->Duration;
    if (periodic_damage <= 0 || duration <= 0 || period <= 0) return;
    const auto poison = std::make_shared<PeriodicDamageEffectInfo>(
        CharacterEffectInfo::EffectSource::Enemy, EffectType::Poisoning, GUIBuffType::Poisoning, period);
    poison->SetDuration(duration);
    poison->SetDamage(Amounts::Whole(std::floor(duration / period) * periodic_damage),
                      Amounts::Whole(periodic_damage));
    character.AddEffect(
        poison->CreateData(0, CharacterEffectInfo::EffectMagicType::Simple, CharacterGroup::Unknown));
}
