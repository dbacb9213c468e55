#include "gui/front/gui_window.h"

#include "core/animations/fade_canvas_group_animation.h"
#include "engine/interface/canvas.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"

namespace {

/// How a window opens whose layout has a canvas group and names no other way.
std::unique_ptr<AnimationBase> usual_fade(engine::CanvasGroup& group) {
    auto fade = std::make_unique<FadeCanvasGroupAnimation>();
    fade->SetCanvasGroup(&group);
    fade->SetDuration(0.2f);
    fade->SetEasingType(EasingFunctions::Type::EaseOutSine);
    return fade;
}

}  // namespace

void GUIWindow::Describe(engine::Fields& fields) {
    fields.Optional("backgroundTrigger", backgroundTrigger);
    fields("showAnimation", showAnimation);
}

void GUIWindow::Init() {
    on_click(backgroundTrigger, [this] {
        if (engine::Clock::RealTime() - shown_at >= kDoubleClickTime) ClickBeside();
    });
    if (auto* group = Object().Find<engine::CanvasGroup>(); group && !showAnimation)
        showAnimation = usual_fade(*group);
    if (showAnimation)
        showAnimation->EventAction().Connect(
            connections, [this](AnimationBase::AnimationAction action) { on_animation_action(action); });
}

void GUIWindow::Tick() {
    if (showAnimation) showAnimation->Update();
    if (is_shown) onUpdate();
}

void GUIWindow::Show() {
    is_closing = false;
    shown_at = engine::Clock::RealTime();
    set_controls_awake(true);
    SetDisabled(false);
    GameGUIBase::PlayWindowSound();
    if (is_shown && !is_animating()) return;
    Object().SetActive(true);
    if (!showAnimation) return open_window();
    showAnimation->ToStartValue();
    showAnimation->Play();
}

void GUIWindow::Show(GUIWindow* parent_window) {
    Show();
    parent = parent_window;
}

void GUIWindow::Hide() {
    is_closing = true;
    set_controls_awake(false);
    SetDisabled(true);
    if (showAnimation)
        showAnimation->PlayReverse();
    else
        close_window();
    GameGUIBase::PlayWindowSound();
}

void GUIWindow::Hide(WindowAction action) {
    if (is_closing) return;
    if (action != WindowAction::Closed) runActionEvent(action);
    Hide();
}

void GUIWindow::HideIfOpen() {
    if (IsOpen()) Hide();
}

void GUIWindow::ClickBeside() {
    if (backgroundTrigger && is_background_trigger_active && IsOpen()) onBackgroundClick();
}

void GUIWindow::SetParetsDisabled(bool disabled) {
    for (GUIWindow* window = parent; window; window = window->parent) window->SetDisabled(disabled);
}

/// All of them, also those that `SetDisabled` leaves out: a slot of a window that fades out must not open its
/// item's panel over nothing.
void GUIWindow::set_controls_awake(bool awake) {
    if (auto* group = Object().Find<engine::CanvasGroup>()) group->SetInteractable(awake);
}

void GUIWindow::on_animation_action(AnimationBase::AnimationAction action) {
    if (action != AnimationBase::AnimationAction::Ended) return;
    if (showAnimation->IsReversed())
        close_window();
    else
        open_window();
}

void GUIWindow::open_window() {
    is_shown = true;
    runActionEvent(WindowAction::Opened);
}

void GUIWindow::close_window() {
    is_shown = false;
    Object().SetActive(false);
    runActionEvent(WindowAction::Closed);
    // Whoever heard of it may have opened it again, over another window.
    if (is_closing) parent = nullptr;
}
