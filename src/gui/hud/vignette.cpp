/*
 * Colours the vignette parts through a small state machine. A flash or a change of health calls
 * go_to(), which blends from the current colour to the next state's start colour; when that
 * transition ends, begin_state() plays the state's own animation. A finished hit animation returns
 * to the resting state. Init() has to run first, because it connects the events that drive these
 * steps.
 */
#include "gui/hud/vignette.h"

using Action = AnimationBase::AnimationAction;

void Vignette::Init() {
    lowHpTimedAlphaAnimation.ToStartValue();
    colorAnimation.SetLooped(true);
    colorAnimation.Play(0);
    lowHpColorAnimation.SetLooped(true);
    hitColorAnimation.EventAction().Connect([this](Action action) {
        if (action == Action::Ended) go_to(resting_state());
    });
    transitionAnimation.EventAction().Connect([this](Action action) {
        if (action == Action::Ended) begin_state();
    });
}

void Vignette::Update(float health) {
    hp_percent = health;
    for (AnimationBase* animation : std::initializer_list<AnimationBase*>{
             &colorAnimation, &hitColorAnimation, &transitionAnimation, &lowHpColorAnimation,
             &lowHpTimedAlphaAnimation, &lowHpTimedDurationAnimation})
        animation->Update();
    // The length of a pulse follows its curve for as long as the health stays low.
    if (state == State::LowHP && !transitionAnimation.IsPlaying())
        lowHpColorAnimation.SetDuration(lowHpTimedDurationAnimation.Value());

    Color color = (transitionAnimation.IsPlaying() ? transitionAnimation : state_animation()).Color();
    if (!transitionAnimation.IsPlaying()) color.a *= lowHpTimedAlphaAnimation.Value();
    for (const auto& part : vignetteParts)
        if (part) part->SetColor(color);

    // A hit is left to play out and ends through its own event. With the default threshold of 0.2,
    // a health of 0.15 rests in LowHP and exactly 0.2 in Normal.
    if (state != State::Hit && state != resting_state()) go_to(resting_state());
}

void Vignette::Describe(engine::Fields& fields) {
    fields("vignetteParts", vignetteParts);
    fields("hitColor", hitColor);
    fields("poisonHitColor", poisonHitColor);
    fields("healingColor", healingColor);
    fields("potionColor", potionColor);
    fields("lowHPPercent", lowHPPercent);
    fields("colorAnimation", colorAnimation);
    fields("hitColorAnimation", hitColorAnimation);
    fields("lowHpColorAnimation", lowHpColorAnimation);
    fields("transitionAnimation", transitionAnimation);
    fields("lowHpTimedAlphaAnimation", lowHpTimedAlphaAnimation);
    fields("lowHpTimedDurationAnimation", lowHpTimedDurationAnimation);
}

void Vignette::flash(Color color) {
    hitColorAnimation.SetEndColor(color);
    go_to(State::Hit);
}

void Vignette::go_to(State next) {
    // The source has to be picked before `state` changes, since state_animation() depends on it.
    // An interrupted transition is its own source, so the new one goes on from the colour it had
    // reached.
    ColorCurvedAnimation& source = transitionAnimation.IsPlaying() ? transitionAnimation : state_animation();
    lowHpTimedAlphaAnimation.Stop();
    lowHpTimedAlphaAnimation.ToStartValue();
    source.Stop();
    state = next;
    transitionAnimation.SetColors(source.Color(), state_animation().StartColor());
    transitionAnimation.Play(0);
}

void Vignette::begin_state() {
    state_animation().Play(0);
    if (state != State::LowHP) return;
    lowHpTimedAlphaAnimation.Play();
    lowHpTimedDurationAnimation.Play(0);
    // Gives the first pulse its length at once; Update() then keeps it in step with the curve.
    lowHpColorAnimation.SetDuration(lowHpTimedDurationAnimation.Value());
}

ColorCurvedAnimation& Vignette::state_animation() {
    if (state == State::Hit) return hitColorAnimation;
    return state == State::LowHP ? lowHpColorAnimation : colorAnimation;
}
