#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "core/engine_types.h"
#include "engine/input/input.h"
#include "engine/interface/rectangle.h"

/// Lets keys and mouse buttons press the HUD's buttons. Each is a finger on the middle of its button, so one
/// that is hidden, locked or covered by a window stays without effect.
class HudKeys : public engine::Component {
public:
    static constexpr int kRank = -3100;  // before the actions are read, so that it acts in the same frame

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void Disabled() override { let_go_of_all(); }

private:
    enum class MouseButton : std::int32_t { None, Left, Right };

    struct Press {
        engine::Ref<engine::Rectangle> button;
        engine::Key key = engine::Key::None;
        MouseButton mouse = MouseButton::None;

        int finger = 0;
        bool was_held = false;
        bool is_down = false;

        void Describe(engine::Fields& fields);
    };

    void follow_left_button();
    bool is_held(const Press& press) const;
    void let_go_of_all();
    static void update(Press& press, bool held);
    static void send(Press& press, engine::TouchPhase phase);

    std::vector<Press> presses;
    bool is_left_held = false;        // since a press into the world
    std::optional<Vec2> stick_press;  // where the stick was taken, until it is dragged
    bool is_left_clicked = false;     // such a press has ended in this frame
};
