#pragma once

#include <memory>

#include "core/animations/image_animations.h"
#include "engine/interface/control.h"
#include "gui/widgets/gui_attention_mark.h"
#include "levels/map/map_level.h"

/// Something on the world map that appears with a level.
class GUIMapItem : public engine::Component {
public:
    virtual void SetState(MapLevel::State state);
    /// The map's window plays it.
    virtual AnimationBase* ShowAnimanion() = 0;
    /// It appears together with the item before it.
    bool UsePreviousItemDelay() const { return usePreviousItemDelay; }

    void Describe(engine::Fields& fields) override;

private:
    bool usePreviousItemDelay = false;
};

/// A piece of the path to a level.
class GUIMapImage : public GUIMapItem {
public:
    AnimationBase* ShowAnimanion() override { return &showAnimation; }
    void Describe(engine::Fields& fields) override;

private:
    ImageAlphaAnimation showAnimation;
};

/// The place of a level. It pulses until it is selected.
class GUIMapPoint : public GUIMapItem {
public:
    void SetState(MapLevel::State state) override;
    AnimationBase* ShowAnimanion() override { return showAnimation.get(); }
    void SetSelected(bool selected);
    void SetAttentionMarkActive(bool active);
    void OnClick() { event_click.Run(); }
    GameEvent::Event<>& EventClick() { return event_click; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    using Animation = std::unique_ptr<AnimationBase>;

    engine::Ref<GUIAttentionMark> attentionMark;
    engine::Ref<engine::Button> clickButton;
    Animation showAnimation, attentionMarkShowAnimation, backSelectedAnimation, selectionAnimation;
    ImageAlphaAnimation backAnimation;

    bool is_selected = false;
    bool need_change_back_animation = false;  // once the one that runs has ended
    GameEvent::EventInvoker<> event_click;
};
