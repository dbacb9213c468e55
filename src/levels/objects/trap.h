#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "engine/sound/sound.h"
#include "levels/objects/traps_settings_manager.h"

class CharacterBase;

/// What may happen to whoever opens the chest or presses the button on the same object.
class TrapBase : public engine::Component {
public:
    /// Whether it springs is left to chance.
    void Trigger(CharacterBase* character);

    void Describe(engine::Fields& fields) override;
    void Update() override;

protected:
    /// Once, in its first frame with the settings.
    virtual void init(const TrapSettings& settings) { trap_settings = settings; }
    virtual void applyTrapEffect(CharacterBase& character) = 0;

    std::optional<TrapSettings> trap_settings;

private:
    TrapType trapType = TrapType::None;
    engine::SoundId trapSound;
    bool initialized = false;
};

/// Hurts at once, and then goes on hurting. Its strength follows the level that the player had when he came.
class ChestPoisonTrap : public TrapBase {
private:
    void init(const TrapSettings& settings) override;
    void applyTrapEffect(CharacterBase& character) override;

    float initial_damage = 0, periodic_damage = 0;
};
