#pragma once

#include "core/sound/sound_manager.h"
#include "engine/animation/animator.h"
#include "events/event.h"
#include "town/town_building.h"

/// Wobbles and thuds when he is clicked. What he gives for it is the winter feast's business.
class Snowman : public TownClickObject {
public:
    /// Any of them.
    static GameEvent::Event<>& EventSnowmanClick();

    void OnClick() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    SoundId clickSound;
    engine::Ref<engine::Animator> animator;
};
