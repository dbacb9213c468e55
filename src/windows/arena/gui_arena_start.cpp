#include "windows/arena/gui_arena_start.h"

#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

void GUIArenaStart::Init() {
    using enum AnimationContainer::PlaySequence;
    const auto add = [this](const auto& animation, AnimationContainer::PlaySequence sequence, float delay) {
        if (animation)
            animation_container.AddAnimation(*animation, AnimationContainer::PlayMode::Forward, sequence,
                                             delay);
    };
    add(readyTextShowAnimation, Parallel, startDelay);
    add(readyTextHideAnimation, InSeries, 0);
    add(fightTextShowAnimation, Parallel, fightTextDelay);
    add(fightTextHideAnimation, InSeries, 0);
}

void GUIArenaStart::Start() {
    animation_container.Play();
    GUIParts::SetTextKey(readyText, "arena.start.text.ready");
    GUIParts::SetTextKey(fightText, "arena.start.text.fight");
    connection.DisconnectAll();
    if (!fightTextShowAnimation) return event_end.Run();
    fightTextShowAnimation->EventAction().Connect(connection, [this](AnimationBase::AnimationAction action) {
        if (action != AnimationBase::AnimationAction::Started) return;
        SoundManager::PlaySound(gongSound);
        connection.DisconnectAll();
        event_end.Run();
    });
}

void GUIArenaStart::Describe(engine::Fields& fields) {
    fields("readyText", readyText);
    fields("fightText", fightText);
    fields("startDelay", startDelay);
    fields("fightTextDelay", fightTextDelay);
    fields("gongSound", gongSound);
    fields("readyTextShowAnimation", readyTextShowAnimation);
    fields("readyTextHideAnimation", readyTextHideAnimation);
    fields("fightTextShowAnimation", fightTextShowAnimation);
    fields("fightTextHideAnimation", fightTextHideAnimation);
}
