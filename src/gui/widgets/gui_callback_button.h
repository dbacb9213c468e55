#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "engine/interface/control.h"
#include "gui/widgets/gui_button_base.h"

/// A button that acts for as long as it is held. It hears of the finger through the `PointerTrigger` on its
/// object.
class GUICallbackButton : public GUIButtonBase {
public:
    enum class GUIButtonType : std::int32_t { AttackButton, BlockButton, CollectButton };
    enum class GUIButtonCallbackType : std::int32_t { ButtonDown, ButtonUp, ButtonDestroy };
    enum class State : std::int32_t { Normal, Highlighted, Pressed, Selected, Disabled };

    GameEvent::Event<>& GetEvent(GUIButtonCallbackType type) { return event(type); }
    /// It has no clicks: throws std::logic_error.
    GameEvent::Event<>& EventClick() override;

    virtual void OnButtonDown() { event(GUIButtonCallbackType::ButtonDown).Run(); }
    virtual void OnButtonUp() { event(GUIButtonCallbackType::ButtonUp).Run(); }
    /// Only changes how it looks, for a key that stands in for the finger.
    virtual void DoTransition(State state);

    void Created() override;
    void Destroyed() override { event(GUIButtonCallbackType::ButtonDestroy).Run(); }

private:
    GameEvent::EventInvoker<>& event(GUIButtonCallbackType type) {
        return events[static_cast<std::size_t>(type)];
    }

    std::array<GameEvent::EventInvoker<>, 3> events;
    std::optional<engine::Control::Look> own_look;  // what the layout has given its button
};
