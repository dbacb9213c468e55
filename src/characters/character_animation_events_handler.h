#pragma once

#include "engine/animation/animation_events.h"
#include "engine/scene/component.h"

class CharacterBase;

/// Stands beside a fighter's animator and passes the events of his clips on to him.
class CharacterAnimationEventsHandler : public engine::Component, public engine::AnimationListener {
public:
    /// Null on a figure that is no fighter's; its events go nowhere.
    CharacterBase* Character() const { return character; }

    void OnAnimationEvent(engine::AnimationEvent& event) override;
    void Created() override;

private:
    engine::Ref<CharacterBase> character;
};
