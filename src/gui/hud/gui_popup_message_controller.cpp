#include "gui/hud/gui_popup_message_controller.h"

#include "core/texts/localization.h"
#include "engine/scene/clock.h"

using Action = AnimationBase::AnimationAction;

void GUIPopupMessageItem::Show(std::string_view text_key, float duration) {
    Object().SetActive(true);
    show_duration = duration;
    if (text) text->SetContent(Localization::Translated(text_key));
    state = State::FadingIn;
    fadeAnimation.ToStartValue();
    slideUpAnimation.ToStartValue();
    fadeAnimation.Play();
}

void GUIPopupMessageItem::Hide() {
    if (state == State::Hidden || state == State::FadingOut) return;
    state = State::FadingOut;
    fadeAnimation.PlayReverse();
    slideUpAnimation.Play();
}

void GUIPopupMessageItem::Describe(engine::Fields& fields) {
    fields("canvasGroup", canvasGroup);
    fields("text", text);
    fields("fadeAnimation", fadeAnimation);
    fields("slideUpAnimation", slideUpAnimation);
}

void GUIPopupMessageItem::Created() {
    if (canvasGroup) canvasGroup->SetAlpha(0);
    fadeAnimation.EventAction().Connect(connections, [this](Action action) {
        if (action != Action::Ended || state != State::FadingIn) return;
        state = State::Visible;
        visible_timer = 0;
    });
    slideUpAnimation.EventAction().Connect(connections, [this](Action action) {
        if (action != Action::Ended || state != State::FadingOut) return;
        state = State::Hidden;
        GuiPopupMessageController::Release(*this);
    });
}

void GUIPopupMessageItem::Update() {
    fadeAnimation.Update();
    slideUpAnimation.Update();
    if (state != State::Visible) return;
    visible_timer += engine::Clock::RealDelta();
    if (visible_timer >= show_duration) Hide();
}

void GuiPopupMessageController::Show(std::string_view text_key, float duration) {
    if (!instance) return;
    if (instance->active) instance->active->Hide();
    instance->active = instance->take();
    if (instance->active) instance->active->Show(text_key, duration);
}

void GuiPopupMessageController::Release(GUIPopupMessageItem& item) {
    if (!instance) return;
    item.Object().SetActive(false);
    instance->pool.emplace_back(item);
}

void GuiPopupMessageController::Describe(engine::Fields& fields) {
    fields("messagePrefab", messagePrefab);
}

GUIPopupMessageItem* GuiPopupMessageController::take() {
    if (pool.empty())
        return messagePrefab ? Instantiate(*messagePrefab, &Object()).Find<GUIPopupMessageItem>() : nullptr;
    GUIPopupMessageItem* const item = pool.front();
    pool.pop_front();
    return item;
}
