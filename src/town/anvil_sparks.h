#pragma once

#include "engine/animation/animation_events.h"
#include "engine/drawing/particles.h"
#include "engine/templates/fields.h"

/// Beside the smith's animator: sparks fly when his hammer comes down.
class AnvilSparks : public engine::Component, public engine::AnimationListener {
public:
    void OnAnimationEvent(engine::AnimationEvent& event) override {
        event("OnStrike", [this] { sparks->Play(); });
    }

    void Describe(engine::Fields& fields) override { fields("sparks", sparks); }

private:
    engine::Ref<engine::Particles> sparks;
};
