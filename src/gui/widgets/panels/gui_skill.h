#pragma once

#include <cstdint>
#include <memory>

#include "core/animations/animation_base.h"
#include "core/engine_types.h"
#include "engine/interface/image.h"
#include "engine/interface/pointer.h"
#include "engine/interface/text.h"
#include "gui/widgets/gui_attention_mark.h"
#include "gui/widgets/gui_interactable_button.h"

class SkillData;

/// A skill's icon with its level, or with a lock. A click tells more.
class GUISkill : public engine::Component, public engine::IClickHandler {
public:
    void Init();
    /// Follows the skill from now on.
    void SetSkill(SkillData& skill);
    /// Only a picture of it, with a level that something asks for.
    void SetSkill(const SkillData& skill, std::int32_t level);
    void SetColor(Color color);
    void RemoveCallbacks() { connections.DisconnectAll(); }

    void Describe(engine::Fields& fields) override;
    void PointerClicked(const engine::PointerEvent&) override;

private:
    void refresh();

    engine::Ref<engine::Image> icon, lockImage;
    engine::Ref<engine::Text> levelText;
    // These may be absent, and so may the lock.
    engine::Ref<engine::Text> title;
    engine::Ref<engine::SceneObject> learnedSign;
    engine::Ref<GUIAttentionMark> attentionMark;
    SkillData* last_skill = nullptr;
};

/// The hero's free skill points. A click tells what they are for.
class GUISkillPoints : public engine::Component, public engine::IClickHandler {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;
    void PointerClicked(const engine::PointerEvent&) override;

private:
    engine::Ref<engine::Text> countText;
};

/// A tab of the skills window; the open one stands out.
class GUISkillsWindowButton : public GUIInteractableButton {
public:
    void SetActive(bool active);

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void for_animations(void (AnimationBase::*step)());

    std::unique_ptr<AnimationBase> alphaActivateAnimation, scaleActivateAnimation;
};
