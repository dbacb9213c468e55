/*
 * Keeps the whole input in one State: the actions, the three kinds of touch and what the cursor
 * last hit. Init() prepares the touches, Update() refreshes everything once a frame, and the other
 * functions read or change the result. Actions are updated before the touches, so they see the
 * stick as the previous update left it. Without a camera the actions still work, but touches and
 * cursor stand still.
 */
#include "gui/input/game_controls.h"

#include <array>
#include <cmath>
#include <limits>
#include <optional>

#include "engine/physics/physics.h"
#include "gui/cameras/game_camera.h"
#include "gui/input/action_binds.h"
#include "gui/input/action_state.h"
#include "gui/input/game_touches.h"
#include "rules/game_layer.h"

namespace GameControls {
namespace {

using engine::Key;
using ButtonType = GUICallbackButton::GUIButtonType;

constexpr engine::LayerMask kHitLayers{0};
constexpr float kCursorReach = 100;  // metres
constexpr float kGroundRayReach = 1000;

// It must stay where it was built: `touches` points at its own members and the stick's binds refer
// to `stick`. That is why Reset() builds the new one in place.
struct State {
    State();

    ActionState& operator[](ControlAction action) { return actions[static_cast<std::size_t>(action)]; }
    GameTouch& operator[](TouchAction touch) { return *touches[static_cast<std::size_t>(touch)]; }

    MoveStick stick;
    ScrollTouch scroll;
    ClickTouch click;
    // In the order of TouchAction, which is the index.
    const std::array<GameTouch*, 3> touches{&stick, &scroll, &click};
    // One for each ControlAction. A new action needs a larger array, as operator[] doesn't check
    // its index.
    std::array<ActionState, 8> actions;

    Vec3 cursor_hit_position{0}, cursor_grounded_hit_position{0};
    engine::Ref<engine::SceneObject> under_cursor_transform;
    bool is_init = false;
    bool is_enabled = true;
};

State::State() {
    // Key and stick can work together because the larger value wins. With D held and the stick 0.4
    // to the left, Right gets max(1, -0.4) = 1 and Left gets max(0, 0.4) = 0.4.
    const auto bind_direction = [this](ControlAction action, Key key, StickValue part) {
        (*this)[action].Bind<ActionBindKeyboard>(key);
        (*this)[action].Bind<ActionBindMoveStick>(stick, part);
    };
    bind_direction(ControlAction::Left, Key::A, StickValue::XNegative);
    bind_direction(ControlAction::Right, Key::D, StickValue::XPositive);
    bind_direction(ControlAction::Up, Key::W, StickValue::YPositive);
    bind_direction(ControlAction::Down, Key::S, StickValue::YNegative);
    (*this)[ControlAction::Attack].Bind<ActionBindGUIButton>(ButtonType::AttackButton);
    (*this)[ControlAction::Block].Bind<ActionBindGUIButton>(ButtonType::BlockButton);
    (*this)[ControlAction::Collect].Bind<ActionBindKeyboardRepeat>(Key::C, ButtonType::CollectButton);
    (*this)[ControlAction::Collect].Bind<ActionBindGUIButton>(ButtonType::CollectButton);
    (*this)[ControlAction::Run].Bind<ActionBindMoveStickInMaxCircle>();
}

std::optional<State> state{std::in_place};

Vec3 ground_below(const engine::Physics::Hit& hit) {
    if (hit.object->Layer() == GameLayer::Ground) return hit.point;
    // The ray starts slightly above the hit, so that ground at the same height is still met. If
    // there is none within 10 below, height 0 serves: a hit at (3, 2, 5) gives (3, 0, 5).
    const auto ground =
        engine::Physics::Ray(hit.point + engine::kUp * 0.1f, -engine::kUp, 10, {GameLayer::Ground});
    return ground ? ground->point : Vec3(hit.point.x, 0, hit.point.z);
}

void follow_cursor(const engine::Camera& camera) {
    const engine::Ray ray = camera.PixelToRay(CusorPosition());
    const auto hit = engine::Physics::Ray(ray.from, ray.direction, kCursorReach, kHitLayers);
    // When the ray meets neither an object nor the plane, the object is cleared but both positions
    // keep their last values.
    state->under_cursor_transform = hit ? hit->object : nullptr;
    if (hit) {
        state->cursor_hit_position = hit->point;
        state->cursor_grounded_hit_position = ground_below(*hit);
    } else if (Vec3 point; RayIntersectGroundPlane(ray, point)) {
        state->cursor_hit_position = state->cursor_grounded_hit_position = point;
    }
}

}  // namespace

void Reset() {
    // This also drops keys added with BindKey() and all enabled flags, and Init() has to run
    // again.
    state.emplace();
}

void Init() {
    // Later calls do nothing until Reset() has made a new State.
    if (std::exchange(state->is_init, true)) return;
    for (GameTouch* touch : state->touches) touch->Init();
}

void BindKey(ControlAction action, Key key) {
    (*state)[action].Bind<ActionBindKeyboard>(key);
}

void Update() {
    if (!state->is_enabled) return;
    for (ActionState& action : state->actions) action.Update();
    const engine::Camera* const camera = GameCamera::GetCurrentCamera();
    if (!camera) return;
    TouchManager::Update(state->touches, camera->PixelSize());
    follow_cursor(*camera);
}

float GetActionState(ControlAction action) {
    return (*state)[action].GetState();
}
float GetActionStateDelta(ControlAction action) {
    return (*state)[action].GetDelta();
}
float ClearActionState(ControlAction action) {
    return (*state)[action].ClearState();
}

void SetActionStateEnabled(ControlAction action, bool enabled) {
    (*state)[action].SetEnabled(enabled);
}

void SetMoveEnabled(bool enabled) {
    for (const auto action :
         {ControlAction::Left, ControlAction::Right, ControlAction::Up, ControlAction::Down})
        SetActionStateEnabled(action, enabled);
    // Switching the touch off as well ends a push of the stick that is under way.
    SetTouchEnabled(TouchAction::Move, enabled);
}

bool SetTouchEnabled(TouchAction touch, bool enabled) {
    (*state)[touch].SetEnabled(enabled);
    // Returns the value just set, not the previous one.
    return enabled;
}
bool IsTouchEnabled(TouchAction touch) {
    return (*state)[touch].Enabled();
}

void Enable() {
    state->is_enabled = true;
}
void Disable() {
    state->is_enabled = false;
    // Update() does nothing while disabled, so without this reset a held action would keep its
    // last value.
    ResetStatesAndTouches();
}
bool IsEnabled() {
    return state->is_enabled;
}

void ResetStatesAndTouches() {
    for (ActionState& action : state->actions) action.ResetState();
    for (GameTouch* touch : state->touches) touch->Canceled();
}

bool IsTouchClick(Vec3& position) {
    // The position is written even when the answer is false.
    position = {state->click.GetValue(), 0};
    return state->is_enabled && state->click.Clicked();
}
bool IsWorldClick(Vec3& position) {
    return IsTouchClick(position) && state->click.BeganInWorld();
}

bool IsMoveStickPlace(Vec2 pixel) {
    const engine::Camera* const camera = GameCamera::GetCurrentCamera();
    // CanStart() takes fractions of the screen: pixel 480 of a width of 1920 becomes 0.25.
    return camera && state->stick.Enabled() && state->stick.CanStart(pixel / Vec2(camera->PixelSize()));
}

Vec2 GetScrollDelta() {
    return state->scroll.GetValue();
}
bool IsScrollInProgress() {
    return state->scroll.InProgress();
}

Vec3 CusorPosition() {
    return {engine::Input::PointerPosition(), 0};
}
Vec3 CursorHitPosition() {
    return state->cursor_hit_position;
}
Vec3 CursorGroundedHitPosition() {
    return state->cursor_grounded_hit_position;
}
engine::SceneObject* UnderCursorTransform() {
    return state->under_cursor_transform;
}

bool RayIntersectGround(engine::LayerMask layers, Vec3& point) {
    point = Vec3(0);
    const engine::Camera* const camera = GameCamera::GetCurrentCamera();
    if (!camera) return false;
    const engine::Ray ray = camera->PixelToRay(CusorPosition());
    const auto hit = engine::Physics::Ray(ray.from, ray.direction, kGroundRayReach, layers);
    // Only a miss on all the given layers falls back to the plane at height 0.
    if (!hit) return RayIntersectGroundPlane(ray, point);
    point = hit->point;
    return true;
}

bool RayIntersectGroundPlane(const engine::Ray& ray, Vec3& point) {
    point = Vec3(0);
    // A ray almost parallel to the plane would divide by nearly zero.
    if (std::abs(ray.direction.y) < std::numeric_limits<float>::epsilon()) return false;
    // Solves from.y + way * direction.y = 0. From height 10 with a direction y of -0.5 the way is
    // 20; a negative way means that the plane lies behind the ray's start.
    const float way = -ray.from.y / ray.direction.y;
    if (way < 0) return false;
    point = ray.from + ray.direction * way;
    return true;
}

}  // namespace GameControls
