#include "ai/enemies/rat_boss/rat_boss_gas_damage_zone.h"

#include <algorithm>

#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "characters/player.h"
#include "core/math/amounts.h"
#include "core/sound/sound_manager.h"
#include "engine/drawing/particles.h"
#include "engine/physics/collider.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "rules/game_state.h"

using engine::Inactive;

void RatBossGasDamageZone::SetDamageEnabled(bool enabled) {
    SetEnabled(enabled);
    for (engine::Collider* volume : volumes()) volume->SetEnabled(enabled);
}

bool RatBossGasDamageZone::HasEmittingParticles() const {
    const auto all = Object().FindAllBelow<engine::Particles>(Inactive::Included);
    return all.empty() || std::ranges::any_of(all, &engine::Particles::IsEmitting);
}

void RatBossGasDamageZone::Describe(engine::Fields& fields) {
    fields("targetMode", targetMode);
    fields("tickInterval", tickInterval);
    fields("firstTickMaxHpPercent", firstTickMaxHpPercent);
    fields("tickMaxHpPercentIncrement", tickMaxHpPercentIncrement);
    fields("gasHitSound", gasHitSound);
}

void RatBossGasDamageZone::Update() {
    if (GameState::IsPaused()) return;
    std::erase_if(targets, [](const TargetData& target) { return !target.Character; });
    const float interval = std::max(tickInterval, 0.1f);
    // The player's death ends the gas, and empties the list.
    for (std::size_t i = 0; i < targets.size(); ++i) {
        TargetData& target = targets[i];
        if (!can_hurt(*target.Character) || !is_inside(*target.Character)) {
            // He stays on the list until the volumes say that he has left, or his return would go unnoticed.
            target.Timer = 0;
            target.TickIndex = 0;
            continue;
        }
        target.Timer += engine::Clock::Delta();
        if (target.Timer < interval) continue;
        target.Timer -= interval;
        hurt(*target.Character, target.TickIndex++);
    }
}

void RatBossGasDamageZone::TriggerEntered(engine::Collider& other) {
    auto* const character = other.Object().FindAbove<CharacterBase>();
    if (!character || !can_hurt(*character)) return;
    const auto known =
        std::ranges::find(targets, character, [](const auto& target) { return target.Character.Get(); });
    if (known != targets.end())
        ++known->ColliderCount;
    else
        targets.push_back({character});
}

void RatBossGasDamageZone::TriggerLeft(engine::Collider& other) {
    const auto* character = other.Object().FindAbove<CharacterBase>(Inactive::Included);
    const auto known =
        std::ranges::find(targets, character, [](const auto& target) { return target.Character.Get(); });
    if (known != targets.end() && --known->ColliderCount <= 0) targets.erase(known);
}

std::vector<engine::Collider*> RatBossGasDamageZone::volumes() const {
    auto colliders = Object().FindAllBelow<engine::Collider>(Inactive::Included);
    std::erase_if(colliders, [](const engine::Collider* collider) { return !collider->IsTrigger(); });
    return colliders;
}

bool RatBossGasDamageZone::can_hurt(const CharacterBase& character) const {
    if (character.IsDead()) return false;
    if (targetMode == TargetMode::PlayerOnly) return &character == Player::Current();
    return !dynamic_cast<const RatBossAI*>(&character);
}

bool RatBossGasDamageZone::is_inside(const CharacterBase& character) const {
    const Vec3 position = character.Position();
    return std::ranges::any_of(volumes(), [&](const engine::Collider* volume) {
        return volume->IsEnabled() &&
               glm::distance(volume->ClosestPointOfBounds(position), position) <= character.Radius();
    });
}

void RatBossGasDamageZone::hurt(CharacterBase& character, int tick_index) const {
    const float share = firstTickMaxHpPercent + tickMaxHpPercentIncrement * static_cast<float>(tick_index);
    const std::uint64_t amount =
        std::max<std::uint64_t>(Amounts::Whole(share * static_cast<float>(character.MaxHP())), 1);
    character.EffectHit({DamageType::Physical, amount, CharacterGroup::Unknown});
    if (gasHitSound) SoundManager::PlaySound3D(character.Position(), gasHitSound);
}
