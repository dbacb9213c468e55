/*
 * Drives the drawn parts of the world map: a state puts their animations straight at one end,
 * while a change of selection plays them over time. A point listens to its button and to its show
 * animation from `Created` on, and `Update` steps its other animations each frame. Selecting or
 * deselecting also raises a flag, on which `Update` starts the next back animation once the one
 * before it has stopped.
 */
#include "gui/map/gui_map_item.h"

#include "gui/front/gui_keyboard.h"

namespace {

// A point's animations are pointers that may be null, so these helpers pass over a missing one.
void put(AnimationBase* animation, bool to_end) {
    if (animation) to_end ? animation->ToEndValue() : animation->ToStartValue();
}

void play(AnimationBase* animation, bool forward) {
    if (animation) forward ? animation->Play() : animation->PlayReverse();
}

void step(AnimationBase* animation) {
    if (animation) animation->Update();
}

bool is_playing(const AnimationBase* animation) {
    return animation && animation->IsPlaying();
}

}  // namespace

void GUIMapItem::Describe(engine::Fields& fields) {
    fields("usePreviousItemDelay", usePreviousItemDelay);
}

void GUIMapItem::SetState(MapLevel::State state) {
    put(ShowAnimanion(), state == MapLevel::State::Shown);
}

void GUIMapImage::Describe(engine::Fields& fields) {
    GUIMapItem::Describe(fields);
    fields("showAnimation", showAnimation);
}

void GUIMapPoint::Describe(engine::Fields& fields) {
    GUIMapItem::Describe(fields);
    fields("attentionMark", attentionMark);
    fields("clickButton", clickButton);
    fields("showAnimation", showAnimation);
    fields("attentionMarkShowAnimation", attentionMarkShowAnimation);
    fields("backAnimation", backAnimation);
    fields("backSelectedAnimation", backSelectedAnimation);
    fields("selectionAnimation", selectionAnimation);
}

void GUIMapPoint::SetState(MapLevel::State state) {
    GUIMapItem::SetState(state);
    const bool is_shown = state == MapLevel::State::Shown;
    // Any state but Shown locks the button. When the point appears by animation instead, the
    // handler in `Created` unlocks it at the end.
    if (clickButton) clickButton->SetInteractable(is_shown);
    put(attentionMarkShowAnimation.get(), is_shown);
}

void GUIMapPoint::SetSelected(bool selected) {
    // A repeated call must not restart the animations or raise the flag again.
    if (selected == is_selected) return;
    is_selected = selected;
    // Once it no longer loops, the pulse can come to its end, which `Update` waits for before it
    // plays the selected back.
    backAnimation.SetLooped(!selected);
    play(selectionAnimation.get(), selected);
    if (!selected) play(backSelectedAnimation.get(), false);
    need_change_back_animation = true;
}

void GUIMapPoint::SetAttentionMarkActive(bool active) {
    if (attentionMark) attentionMark->SetActive(active);
    if (clickButton)
        clickButton->Object().SetTag(active ? GUIKeyboard::kMainTag : "");  // Enter opens what is new
}

void GUIMapPoint::Created() {
    backAnimation.ToStartValue();
    backAnimation.SetLooped(true);
    backAnimation.Play();
    if (clickButton) clickButton->Clicked().Connect(connections, [this] { OnClick(); });
    if (!showAnimation) return;
    showAnimation->EventAction().Connect(connections, [this](AnimationBase::AnimationAction action) {
        if (action != AnimationBase::AnimationAction::Ended) return;
        if (clickButton) clickButton->SetInteractable(true);
        play(attentionMarkShowAnimation.get(), true);
    });
}

void GUIMapPoint::Update() {
    step(selectionAnimation.get());
    // The back and the mark hold still while the point appears; `showAnimation` itself is not
    // stepped here.
    if (!is_playing(showAnimation.get())) {
        backAnimation.Update();
        step(backSelectedAnimation.get());
        step(attentionMarkShowAnimation.get());
    }
    // The back animation of the former state: the pulse after selecting, the reversed selected
    // back after deselecting. A missing one counts as not playing, so the change then happens at
    // once.
    AnimationBase* leaving = is_selected ? &backAnimation : backSelectedAnimation.get();
    if (!need_change_back_animation || is_playing(leaving)) return;
    need_change_back_animation = false;
    play(is_selected ? backSelectedAnimation.get() : &backAnimation, true);
}
