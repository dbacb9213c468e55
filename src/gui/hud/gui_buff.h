#pragma once

#include <memory>

#include "characters/effects/effect_data_list.h"
#include "core/animations/position_animation.h"
#include "core/animations/value_animations.h"
#include "engine/interface/image.h"

/// The icon of one group of effects. Its ring runs down with the longest of them, and a click tells what they
/// do.
class GUIBuff : public engine::Component {
public:
    void AddEffect(const std::shared_ptr<CharacterEffectData>& effect) { effects.AddEffect(effect); }
    void RemoveEffect(const std::shared_ptr<CharacterEffectData>& effect) { effects.RemoveEffect(effect); }
    const EffectDataList& Effects() const { return effects; }
    bool IsActive() const { return effects.NumEffects() > 0; }
    bool HasConstantEffect() const;

    // Positions count from the row's corner.
    void Show(Vec3 position);
    void Hide() { showAnimation.PlayReverse(); }
    /// Slides there.
    void SetPosition(Vec3 position);
    GameEvent::Event<AnimationBase::AnimationAction>& EventAnimationAction() {
        return showAnimation.EventAction();
    }

    void OnClick();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void show_remaining_time();

    engine::Ref<engine::Image> timedIcon;
    ScaleAnimation showAnimation;
    PositionAnimation moveAnimation;
    EffectDataList effects;
};
