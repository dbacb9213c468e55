#include "engine/interface/control.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/interface.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

namespace engine {

void Control::Describe(Fields& fields) {
    fields("interactable", interactable);
    fields("normalColor", look.normal);
    fields("highlightedColor", look.highlighted);
    fields("pressedColor", look.pressed);
    fields("disabledColor", look.disabled);
    fields("fadeDuration", fade_duration);
}

bool Control::IsInteractable() const {
    return interactable && Interface::IsInteractable(Object());
}

void Control::Enabled() {
    NodePart::Enabled();
    tint = wanted_tint();
}

Color Control::wanted_tint() const {
    if (!IsInteractable()) return look.disabled;
    return is_pressed ? look.pressed : is_hovered ? look.highlighted : look.normal;
}

void Control::LateUpdate() {
    const Color wanted = wanted_tint();
    if (tint == wanted) return;
    // Menus fade while the game is paused.
    const float step = fade_duration > 0 ? Clock::RealDelta() / fade_duration : 1;
    const auto approach = [&](float& part, float aim) { part += std::clamp(aim - part, -step, step); };
    approach(tint.r, wanted.r);
    approach(tint.g, wanted.g);
    approach(tint.b, wanted.b);
    approach(tint.a, wanted.a);
}

void Control::Pass(NodeState& state) {
    state.tint = Times(state.tint, tint);
}

void Button::Describe(Fields& fields) {
    Control::Describe(fields);
    fields("sound", sound);
}

void Button::PointerClicked(const PointerEvent&) {
    if (!IsInteractable()) return;
    if (sound) Sound::Play(sound);
    clicked.Run();
}

void Toggle::Describe(Fields& fields) {
    Control::Describe(fields);
    fields("on", on);
    fields.Optional("mark", mark);
}

void Toggle::Created() {
    if (mark) mark->SetActive(on);
}

void Toggle::SetOn(bool value) {
    if (on == value) return;
    SetOnQuietly(value);
    changed.Run(on);
}

void Toggle::SetOnQuietly(bool value) {
    on = value;
    if (mark) mark->SetActive(on);
}

void Toggle::PointerClicked(const PointerEvent&) {
    if (IsInteractable()) SetOn(!on);
}

void Slider::Describe(Fields& fields) {
    Control::Describe(fields);
    fields("minimum", minimum);
    fields("maximum", maximum);
    fields("wholeNumbers", whole_numbers);
    fields("value", value);
    fields.Optional("fill", fill);
    fields.Optional("handle", handle);
}

void Slider::Created() {
    show_value();
}

void Slider::SetValue(float wanted) {
    const float before = value;
    SetValueQuietly(wanted);
    if (value != before) changed.Run(value);
}

void Slider::SetValueQuietly(float wanted) {
    if (std::isnan(wanted)) return;
    if (whole_numbers) wanted = std::round(wanted);
    wanted = std::clamp(wanted, minimum, std::max(minimum, maximum));
    if (wanted == value) return;
    value = wanted;
    show_value();
}

void Slider::show_value() {
    const float part =
        maximum > minimum ? std::clamp((value - minimum) / (maximum - minimum), 0.0f, 1.0f) : 0;
    const auto hold = [&](SceneObject* shown, float from) {
        if (!shown) return;
        auto& node = Rectangle::For(*shown);
        node.SetAnchors({from, node.AnchorMin().y}, {part, node.AnchorMax().y});
    };
    hold(fill, 0);
    hold(handle, part);
}

void Slider::follow(Vec2 pixel) {
    if (!IsInteractable()) return;
    const Rect own = Node().LocalRect();
    if (own.width <= 0) return;
    const float part = (Object().ToLocal({pixel, 0}).x - own.x) / own.width;
    SetValue(minimum + std::clamp(part, 0.0f, 1.0f) * (maximum - minimum));
}

void Slider::PointerPressed(const PointerEvent& event) {
    Control::PointerPressed(event);
    follow(event.position);
}

void Slider::Dragged(const PointerEvent& event) {
    follow(event.position);
}

}  // namespace engine
