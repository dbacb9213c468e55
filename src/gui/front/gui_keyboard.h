#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "engine/input/input.h"
#include "engine/interface/rectangle.h"

/// Lets the keys use windows and menus: the arrows and Tab move the pointer itself from control to control,
/// and Enter is a click. A frame shows the place until the mouse moves.
///
/// While no control is chosen, Enter presses the one with the tag "Main", or the only one there is. Without
/// either it chooses the entry of a list that was clicked last, or else the first control.
class GUIKeyboard : public engine::Component {
public:
    static constexpr std::string_view kMainTag = "Main";

    /// Whether the keys are at a control. Then Enter belongs to it.
    static bool HasChoice();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void LateUpdate() override;
    void Disabled() override;

private:
    using Controls = std::vector<engine::SceneObject*>;

    void on_arrow(Vec2 direction);
    void on_tab(int step);
    void on_enter();
    /// Into a panel that the pressed control has opened beside its list, and back when that closes.
    void follow_panel();
    void choose(engine::SceneObject& control);
    void press_at(Vec2 pixel);
    void lift(engine::TouchPhase phase);

    engine::Ref<engine::Rectangle> frame;
    bool reachesHud = false;  // the arrows also work while no window is open

    engine::Ref<engine::SceneObject> chosen;
    engine::Ref<engine::SceneObject> clicked_entry;  // by the last click with mouse or finger
    engine::Ref<engine::SceneObject> panel_opener;
    int frames_until_panel = 0;  // it has to be laid out first
    Vec2 pointer{0};             // where the keys have put it
    std::optional<Vec2> press;
};
