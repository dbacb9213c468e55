#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/component.h"
#include "engine/sound/sound.h"

class CharacterBase;

/// Trigger volumes full of gas: they hurt whoever stands in them, more with every tick. When the volumes hang
/// on objects below it, it needs a kinematic Body.
class RatBossGasDamageZone : public engine::Component {
public:
    enum class TargetMode { PlayerOnly, CharactersExceptBoss };

    /// Switches its volumes too.
    void SetDamageEnabled(bool enabled);
    /// Also when it has none at all.
    bool HasEmittingParticles() const;

    void Describe(engine::Fields& fields) override;
    void Disabled() override { targets.clear(); }
    void Update() override;
    void TriggerEntered(engine::Collider& other) override;
    void TriggerLeft(engine::Collider& other) override;

private:
    struct TargetData {
        engine::Ref<CharacterBase> Character;
        float Timer = 0;  // seconds since the last tick
        int TickIndex = 0;
        int ColliderCount = 1;  // of the volumes in which he stands
    };

    std::vector<engine::Collider*> volumes() const;
    bool can_hurt(const CharacterBase& character) const;
    bool is_inside(const CharacterBase& character) const;
    void hurt(CharacterBase& character, int tick_index) const;

    TargetMode targetMode = TargetMode::PlayerOnly;
    float tickInterval = 1;
    float firstTickMaxHpPercent = 0.02f;  // 1 is all his health
    float tickMaxHpPercentIncrement = 0.02f;
    engine::SoundId gasHitSound;

    std::vector<TargetData> targets;
};
