#pragma once

#include <memory>

#include "core/animations/animation_container.h"
#include "engine/interface/text.h"
#include "engine/sound/sound.h"

/// The two words that open a fight, and the gong with the second.
class GUIArenaStart {
public:
    void Init();
    void Start();
    void Update() { animation_container.Update(); }
    /// Once for each `Start`, as the second word begins to show.
    GameEvent::Event<>& EventEnd() { return event_end; }

    void Describe(engine::Fields& fields);

private:
    engine::Ref<engine::Text> readyText, fightText;
    float startDelay = 1, fightTextDelay = 1;  // seconds
    engine::SoundId gongSound;
    std::unique_ptr<AnimationBase> readyTextShowAnimation, readyTextHideAnimation;
    std::unique_ptr<AnimationBase> fightTextShowAnimation, fightTextHideAnimation;

    AnimationContainer animation_container;
    GameEvent::EventConnections connection;
    GameEvent::EventInvoker<> event_end;
};
