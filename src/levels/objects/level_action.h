#pragma once

#include <string>
#include <vector>

#include "characters/character_types.h"
#include "core/screen/game_haptic.h"
#include "engine/animation/animator.h"
#include "engine/sound/sound.h"
#include "levels/level_events.h"
#include "levels/objects/scene_objects.h"

/// Something that a piece does by itself: it switches objects, sounds, moves, and names further actions.
class LevelActionBase : public engine::Component {
public:
    static GameEvent::Event<std::string_view>& EventLevelAction() { return LevelEvents::EventLevelAction(); }
    static void RunLevelAction(std::string_view name) { LevelEvents::RunLevelAction(name); }

    void Describe(engine::Fields& fields) override;

protected:
    void doLevelAction();

private:
    struct AnimatorVariable {
        engine::Ref<engine::Animator> Animator;
        std::string VarName;
        bool VarValue = false;

        void Describe(engine::Fields& fields);
    };

    SceneObjects activateObjects, deactivateObjects;
    std::vector<engine::Ref<engine::Component>> activateComponents, deactivateComponents;
    std::vector<engine::SoundId> sounds;
    std::vector<AnimatorVariable> animatorVariablesSet;
    std::vector<std::string> eventNames;
    HapticFeedbackType hapticFeedbackType = HapticFeedbackType::None;
};

/// Acts when a `LevelTrigger`, another action or a boss names it.
class OnLevelAction : public LevelActionBase {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    std::string levelAction;
};

/// Acts when something happens to the player.
class OnPlayerEvent : public LevelActionBase {
public:
    void Describe(engine::Fields& fields) override;
    void Started() override;

private:
    CharacterCallback eventType = CharacterCallback::Resurrect;
};
