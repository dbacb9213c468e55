#pragma once

#include <cstdint>
#include <vector>

#include "core/animations/curved_color_animation.h"
#include "core/animations/value_animations.h"
#include "engine/interface/image.h"

/// The screen's edges: they flash when something befalls the hero, and pulse while his health is low.
class Vignette {
public:
    void Init();
    /// `health` is 1 for all of it.
    void Update(float health);

    void OnHit() { flash(hitColor); }
    void OnPoisonHit() { flash(poisonHitColor); }
    void OnHeal() { flash(healingColor); }
    void OnDrinkPotion() { flash(potionColor); }

    void Describe(engine::Fields& fields);

private:
    enum class State : std::int32_t { Normal, Hit, LowHP };

    void flash(Color color);
    void go_to(State next);
    void begin_state();
    State resting_state() const { return hp_percent < lowHPPercent ? State::LowHP : State::Normal; }
    ColorCurvedAnimation& state_animation();

    std::vector<engine::Ref<engine::Image>> vignetteParts;
    Color hitColor, poisonHitColor, healingColor, potionColor;
    float lowHPPercent = 0.2f;
    ColorCurvedAnimation colorAnimation, hitColorAnimation, lowHpColorAnimation;  // by state
    ColorCurvedAnimation transitionAnimation;                                     // from one to the next
    // How strong and how long a pulse is, over the time for which the health has been low.
    EasingValueAnimation lowHpTimedAlphaAnimation, lowHpTimedDurationAnimation;

    State state = State::Normal;
    float hp_percent = 1;
};
