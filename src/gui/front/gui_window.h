#pragma once

#include <memory>

#include "core/animations/animation_base.h"
#include "engine/interface/control.h"
#include "engine/scene/scene_object.h"
#include "rules/window_types.h"

/// What all windows share: they fade in and out, close at a click beside them, and tell everything that
/// happens to them through one event. A window stands on the top object of its layout, which is switched off
/// while it is closed. So the steps of a component don't reach it; its owner calls `Init` once and `Tick`
/// each frame.
///
/// A class with a `Show` or `Hide` of its own hides the others: write `using GUIWindow::Show;`.
class GUIWindow : public engine::Component {
public:
    /// A click this soon after the one that opened something is its second half, and meant for nothing in it.
    static constexpr double kDoubleClickTime = 0.25;  // seconds

    virtual void Init();
    void Tick();
    virtual void OnDestroy() { connections.DisconnectAll(); }

    virtual void Show();
    /// Over another window, which may be null.
    virtual void Show(GUIWindow* parent_window);
    virtual void Hide();
    /// Reports the action first. Does nothing once the window has begun to close: a double click answers
    /// once.
    virtual void Hide(WindowAction action);
    /// Unlike `Hide` it leaves a closed or closing window alone.
    void HideIfOpen();
    /// Nothing in a window that has no background trigger.
    void ClickBeside();
    virtual void OnEscape() { ClickBeside(); }

    /// The window takes no input.
    virtual void SetDisabled(bool disabled) { is_disabled = disabled; }
    /// All that it was opened over.
    void SetParetsDisabled(bool disabled);
    void SetBackgroundTriggerActive(bool active) { is_background_trigger_active = active; }

    /// From the end of its fading in to the end of its fading out.
    bool IsShown() const { return is_shown; }
    bool IsShowing() const { return !is_shown && is_animating(); }
    bool IsHiding() const { return is_shown && is_animating(); }
    /// From `Show` to `Hide`, whatever the fading does.
    bool IsOpen() const { return Object().IsSwitchedOn() && !is_closing; }
    bool IsDisabled() const { return is_disabled; }
    engine::SceneObject& WindowTransform() const { return Object(); }
    WindowEvent& EventWindowAction() { return event_window_action; }

    void Describe(engine::Fields& fields) override;
    void Destroyed() final { OnDestroy(); }

protected:
    /// Each frame while it is shown.
    virtual void onUpdate() {}
    virtual void onBackgroundClick() { Hide(); }
    virtual void runActionEvent(WindowAction action) { event_window_action.Run(action); }

    /// For a button of any kind. One that the layout lacks has been reported when that was read.
    template <class Button, class Handler>
    void on_click(const engine::Ref<Button>& button, Handler handler) {
        if (!button) return;
        if constexpr (std::derived_from<Button, engine::Button> ||
                      std::derived_from<Button, engine::PointerTrigger>)
            button->Clicked().Connect(connections, std::move(handler));
        else
            button->EventClick().Connect(connections, std::move(handler));
    }

private:
    bool is_animating() const { return showAnimation && showAnimation->IsPlaying(); }
    void set_controls_awake(bool awake);
    void on_animation_action(AnimationBase::AnimationAction action);
    void open_window();
    void close_window();

    engine::Ref<engine::PointerTrigger> backgroundTrigger;
    std::unique_ptr<AnimationBase> showAnimation;  // without one it opens and closes at once

    bool is_shown = false;
    bool is_closing = false;  // from Hide to the next Show
    bool is_disabled = false;
    bool is_background_trigger_active = true;
    double shown_at = 0;  // real time
    engine::Ref<GUIWindow> parent;
    GameEvent::EventInvoker<WindowAction> event_window_action;
};
