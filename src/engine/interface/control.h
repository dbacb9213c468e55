#pragma once

#include "engine/interface/node_part.h"
#include "engine/interface/pointer.h"
#include "engine/sound/sound.h"
#include "events/event.h"

namespace engine {

/// What buttons, toggles and sliders share: they can be disabled, catch the pointer in their whole rectangle,
/// and tint themselves and everything below by their state.
class Control : public NodePart, public IPressHandler, public IHoverHandler {
public:
    /// Its own switch and those of all canvas groups above.
    bool IsInteractable() const;
    void SetInteractable(bool on) { interactable = on; }

    /// The tint of each state.
    struct Look {
        Color normal{0.88f, 0.88f, 0.88f, 1}, highlighted{}, pressed{0.7f, 0.7f, 0.7f, 1},
            disabled{0.5f, 0.5f, 0.5f, 0.8f};
    };
    const Look& GetLook() const { return look; }
    void SetLook(const Look& value) { look = value; }

    void Describe(Fields& fields) override;
    void Enabled() override;
    void LateUpdate() override;
    void Pass(NodeState& state) override;
    bool TakesHits() const override { return true; }
    void PointerPressed(const PointerEvent&) override { is_pressed = true; }
    void PointerReleased(const PointerEvent&) override { is_pressed = false; }
    void PointerEntered(const PointerEvent&) override { is_hovered = true; }
    void PointerExited(const PointerEvent&) override { is_hovered = false; }

private:
    Color wanted_tint() const;

    bool interactable = true;
    bool is_pressed = false, is_hovered = false;
    Look look;
    float fade_duration = 0.08f;  // seconds from one tint to the next
    Color tint;
};

/// Tells when it is clicked.
///     close_button->Clicked().Connect(connections, [this] { Hide(); });
class Button : public Control, public IClickHandler {
public:
    GameEvent::Event<>& Clicked() { return clicked; }
    void Describe(Fields& fields) override;
    void PointerClicked(const PointerEvent& event) override;

private:
    SoundId sound;
    GameEvent::EventInvoker<> clicked;
};

/// Goes on and off with each click.
class Toggle : public Control, public IClickHandler {
public:
    bool IsOn() const { return on; }
    /// Announces a change like a click does.
    void SetOn(bool value);
    void SetOnQuietly(bool value);
    GameEvent::Event<bool>& Changed() { return changed; }

    void Describe(Fields& fields) override;
    void Created() override;
    void PointerClicked(const PointerEvent& event) override;

private:
    bool on = false;
    Ref<SceneObject> mark;  // shown while it is on
    GameEvent::EventInvoker<bool> changed;
};

/// A bar with a value. The pointer sets it by pressing and dragging.
class Slider : public Control, public IDragHandler {
public:
    float Value() const { return value; }
    /// Announces a change like the pointer does.
    void SetValue(float wanted);
    void SetValueQuietly(float wanted);
    float Minimum() const { return minimum; }
    float Maximum() const { return maximum; }
    GameEvent::Event<float>& Changed() { return changed; }

    void Describe(Fields& fields) override;
    void Created() override;
    void PointerPressed(const PointerEvent& event) override;
    void Dragged(const PointerEvent& event) override;

private:
    void show_value();
    void follow(Vec2 pixel);

    float value = 0, minimum = 0, maximum = 1;
    bool whole_numbers = false;
    Ref<SceneObject> fill;    // reaches from the left end to the value
    Ref<SceneObject> handle;  // stands at the value
    GameEvent::EventInvoker<float> changed;
};

/// Hands on every press, release and click in its rectangle, for those who need more than a click.
class PointerTrigger : public NodePart, public IPressHandler, public IClickHandler {
public:
    using Event = GameEvent::Event<const PointerEvent&>;
    Event& Pressed() { return pressed; }
    Event& Released() { return released; }
    Event& Clicked() { return clicked; }

    bool TakesHits() const override { return true; }
    void PointerPressed(const PointerEvent& event) override { pressed.Run(event); }
    void PointerReleased(const PointerEvent& event) override { released.Run(event); }
    void PointerClicked(const PointerEvent& event) override { clicked.Run(event); }

private:
    GameEvent::EventInvoker<const PointerEvent&> pressed, released, clicked;
};

}  // namespace engine
