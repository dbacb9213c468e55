/*
 * Turns the press and release of a pointer trigger into the button's own events, and recolours the
 * button for a given state.
 */
#include "gui/widgets/gui_callback_button.h"

#include <stdexcept>

#include "core/engine_types.h"

GameEvent::Event<>& GUICallbackButton::EventClick() {
    throw std::logic_error("GUICallbackButton::EventClick is not implemented");
}

void GUICallbackButton::DoTransition(State state) {
    auto* const button = Object().Find<engine::Button>();
    if (!button) return;
    // Taken once, before the first change, so that later states start from the layout's colours
    // and not from changed ones.
    if (!own_look) own_look = button->GetLook();
    engine::Control::Look look = *own_look;
    // The order must match `State`: Pressed is 2 and picks `look.pressed`, which then serves as
    // both normal and highlighted. Selected shares the highlighted colour.
    const Color by_state[] = {look.normal, look.highlighted, look.pressed, look.highlighted, look.disabled};
    if (state != State::Normal) look.normal = look.highlighted = by_state[static_cast<std::size_t>(state)];
    button->SetLook(look);
}

void GUICallbackButton::Created() {
    auto* const trigger = Object().Find<engine::PointerTrigger>();
    if (!trigger) return;
    trigger->Pressed().Connect(connections, [this] { OnButtonDown(); });
    trigger->Released().Connect(connections, [this] { OnButtonUp(); });
}
