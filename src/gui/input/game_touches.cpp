/*
 * Turns raw touches into a stick, a scroll and a click. TouchManager::Update() offers each new
 * finger to each kind; one that accepts it in Start() then hears only that finger, until End() or
 * Canceled(). Kinds don't exclude each other here, so one finger can drive several at once.
 */
#include "gui/input/game_touches.h"

#include <algorithm>

#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "gui/hud/game_gui.h"
#include "rules/game_state.h"

using engine::TouchPhase;

void GameTouch::SetEnabled(bool on) {
    // hand_over() tests Enabled() only for new touches, so a running one has to be cancelled here
    // or it would go on.
    if (!on && InProgress()) Canceled();
    enabled = on;
}

void MoveStick::Start(const engine::Touch& touch, Vec2 position) {
    GameTouch::Start(touch, position);
    start_position = touch.position;
    delta_position = Vec2(0);
    GameGUI::ShowMoveStick(start_position);
}

void MoveStick::Move(const engine::Touch& touch, Vec2) {
    delta_position = touch.position - start_position;
    const float radius = GameGUI::MoveStickMaxCircleRadius(), length = glm::length(delta_position);
    // Keeps the direction and cuts the length to the circle. With a radius of 100, a push of (300,
    // 400) has length 500 and is scaled by 0.2 to (60, 80).
    if (length > radius) delta_position *= radius / length;
    GameGUI::SetMoveStickPosition(delta_position);
}

void MoveStick::End(Vec2 position) {
    GameTouch::End(position);
    GameGUI::HideMoveStick();
}

Vec2 MoveStick::GetValue() const {
    const float radius = GameGUI::MoveStickMaxCircleRadius();
    // The result has a length of at most 1 as long as the radius stays the same; (60, 80) with
    // radius 100 gives (0.6, 0.8). A radius of 0 gives no push instead of a division by zero.
    return InProgress() && radius > 0 ? delta_position / radius : Vec2(0);
}

void ScrollTouch::Start(const engine::Touch& touch, Vec2 position) {
    GameTouch::Start(touch, position);
    last_position = position;
    delta = Vec2(0);
}

void ScrollTouch::Move(const engine::Touch&, Vec2 position) {
    delta = position - last_position;
    last_position = position;
}

void ClickTouch::Start(const engine::Touch& touch, Vec2 at) {
    GameTouch::Start(touch, at);
    position = at;
    clicked = is_drag = false;
    // The scroll view of the town's street lies under every free point.
    const engine::SceneObject* const hit = engine::Interface::FindAt(touch.position);
    began_in_world = !hit || hit->FindAbove<engine::ScrollView>();
}

void ClickTouch::End(Vec2 at) {
    GameTouch::End(at);
    // follow() measures from the point where the touch began, so `position` may be overwritten
    // only after it.
    follow(at);
    clicked = !is_drag;
    position = at;
}

void ClickTouch::Canceled() {
    began_in_world = false;  // nobody meant to enter a building
    // Ending at the stored position adds no movement, so only an earlier drag keeps this from
    // counting as a click.
    End(position);
}

void ClickTouch::follow(Vec2 at) {
    // Once a drag, the touch stays one, even if the finger returns to its start. The fractions are
    // scaled back to screen units first: 0.1 of a width of 1000 is 100.
    is_drag |= engine::Interface::IsDrag((at - position) * engine::Interface::ScreenSize());
}

namespace GameControls::TouchManager {
namespace {

void hand_over(const engine::Touch& touch, TouchPhase phase, Vec2 position, GameTouch& kind) {
    if (phase == TouchPhase::Began) {
        if (kind.Enabled() && !kind.InProgress() && kind.CanStart(position)) kind.Start(touch, position);
        return;
    }
    // Fingers that this kind hasn't taken are ignored, including those whose start it refused.
    if (kind.FingerId() != touch.id) return;
    if (phase == TouchPhase::Moved) kind.Move(touch, position);
    if (phase == TouchPhase::Stationary) kind.Stopped();
    if (phase == TouchPhase::Ended) kind.End(position);
    if (phase == TouchPhase::Cancelled) kind.Canceled();
}

bool is_down(int finger) {
    return std::ranges::find(engine::Input::Touches(), finger, &engine::Touch::id) !=
           engine::Input::Touches().end();
}

}  // namespace

void Update(std::span<GameTouch* const> kinds, Vec2 screen_size) {
    for (GameTouch* kind : kinds) {
        // Its finger has lifted unheard, between two scenes.
        if (kind->InProgress() && !is_down(kind->FingerId())) kind->Canceled();
        kind->Update();
    }
    for (const engine::Touch& touch : engine::Input::Touches()) {
        // During a pause no touch can begin, and those under way are cancelled. A finger that came
        // down in the pause stays without effect until it is lifted and put down again.
        const TouchPhase phase = GameState::IsPaused() ? TouchPhase::Cancelled : touch.phase;
        for (GameTouch* kind : kinds) hand_over(touch, phase, touch.position / screen_size, *kind);
    }
}

}  // namespace GameControls::TouchManager
