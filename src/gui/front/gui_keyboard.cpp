#include "gui/front/gui_keyboard.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/scene.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_window.h"
#include "gui/input/pointer_reach.h"
#include "rules/game_state.h"

using engine::Key;
using engine::SceneObject;
using PointerReach::IsUncovered;
using PointerReach::MiddleOf;

namespace {

constexpr float kFrameMargin = 7;     // units
constexpr float kSliderStep = 0.05f;  // of its length

engine::Ref<GUIKeyboard> keyboard;

engine::Rect rect_of(SceneObject& object) {
    return engine::Rectangle::For(object).ScreenRect();
}

bool is_reachable(SceneObject& object) {
    const auto* control = object.Find<engine::Control>();
    if (!control || !control->IsActive() || !control->IsInteractable()) return false;
    if (const auto* window = object.FindAbove<GUIWindow>(); window && !window->IsOpen()) return false;
    if (rect_of(object).width >= engine::Interface::ScreenSize().x - 1) return false;  // a backdrop
    if (IsUncovered(object)) return true;
    // A list brings it into view.
    auto* list = object.FindAbove<engine::ScrollView>();
    return list && !rect_of(list->Object()).Contains(MiddleOf(object)) && IsUncovered(list->Object());
}

/// The entry of a list that lies there, or null.
SceneObject* entry_at(Vec2 pixel) {
    const SceneObject* const top = engine::Interface::FindAt(pixel);
    const auto* control = top ? top->FindAbove<engine::Control>() : nullptr;
    return control && control->Object().FindAbove<engine::ScrollView>() ? &control->Object() : nullptr;
}

/// In the order of their layouts.
std::vector<SceneObject*> reachable_controls() {
    std::vector<SceneObject*> controls;
    for (engine::Control* control : engine::Scene::FindAll<engine::Control>())
        if (is_reachable(control->Object())) controls.push_back(&control->Object());
    return controls;
}

SceneObject* main_of(const std::vector<SceneObject*>& controls) {
    if (controls.size() == 1) return controls.front();
    // Of a list and the panel that it has opened, the panel lies in front.
    const auto main = std::find_if(controls.rbegin(), controls.rend(), [](const SceneObject* control) {
        return control->Tag() == GUIKeyboard::kMainTag;
    });
    return main != controls.rend() ? *main : nullptr;
}

/// The nearest one that way; what lies to the side counts as further.
SceneObject* next_towards(Vec2 direction, SceneObject& from, const std::vector<SceneObject*>& controls) {
    SceneObject* best = nullptr;
    float best_cost = std::numeric_limits<float>::max();
    for (SceneObject* control : controls) {
        const Vec2 way = MiddleOf(*control) - MiddleOf(from);
        const float ahead = glm::dot(way, direction);
        const float cost = ahead + 2 * glm::length(way - direction * ahead);
        if (ahead <= 1 || cost >= best_cost) continue;
        best = control;
        best_cost = cost;
    }
    return best;
}

void scroll_into_view(SceneObject& control) {
    auto* list = control.FindAbove<engine::ScrollView>();
    if (!list || !list->Content()) return;
    const engine::Rect view = rect_of(list->Object()), own = rect_of(control);
    const auto way = [](float start, float length, float view_start, float view_length) {
        return std::max(0.f, view_start - start) + std::min(0.f, view_start + view_length - start - length);
    };
    SceneObject& content = list->Content()->Object();
    content.SetPosition(content.Position() + Vec3(way(own.x, own.width, view.x, view.width),
                                                  way(own.y, own.height, view.y, view.height), 0));
}

/// A scene without a front is a menu, and whatever else holds the game counts as a window.
bool is_in_window() {
    return !GameGUIBase::Instance() || GameGUIBase::Instance()->IsSomeWindowShown() || GameState::IsPaused();
}

bool is_last_window_fading() {
    const GameGUIBase* const front = GameGUIBase::Instance();
    return front && front->IsSomeWindowShown() && !front->IsSomeWindowOpen();
}

}  // namespace

bool GUIKeyboard::HasChoice() {
    return keyboard && keyboard->chosen;
}

void GUIKeyboard::Describe(engine::Fields& fields) {
    fields("frame", frame);
    fields("reachesHud", reachesHud);
}

void GUIKeyboard::Created() {
    keyboard = this;
}

void GUIKeyboard::Update() {
    namespace Input = engine::Input;
    for (const engine::Touch& touch : Input::Touches())
        if (touch.phase == engine::TouchPhase::Began && !press) clicked_entry = entry_at(touch.position);
    if (!Input::IsHeld(Key::Enter)) lift(engine::TouchPhase::Ended);
    if (!press) follow_panel();
    const bool is_wanted = reachesHud || is_in_window();
    if (chosen &&
        (!is_wanted || glm::distance(Input::PointerPosition(), pointer) > 2 || !is_reachable(*chosen)))
        chosen = nullptr;
    // Whoever walks on along the street wants into its houses again.
    if (!is_in_window() && (Input::WentDown(Key::A) || Input::WentDown(Key::D))) chosen = nullptr;
    if (!is_wanted || press) return;

    if (Input::WentDown(Key::Left)) on_arrow({-1, 0});
    if (Input::WentDown(Key::Right)) on_arrow({1, 0});
    if (Input::WentDown(Key::Up)) on_arrow({0, 1});
    if (Input::WentDown(Key::Down)) on_arrow({0, -1});
    if (Input::WentDown(Key::Tab))
        on_tab(Input::IsHeld(Key::LeftShift) || Input::IsHeld(Key::RightShift) ? -1 : 1);
    if (Input::WentDown(Key::Enter)) on_enter();
}

void GUIKeyboard::LateUpdate() {
    if (!frame) return;
    frame->Object().SetActive(chosen != nullptr);
    if (!chosen) return;
    const engine::Rect rect = rect_of(*chosen);
    frame->SetSize(Vec2(rect.width, rect.height) / Object().Scale().x + 2 * kFrameMargin);
    frame->Object().SetPosition(Vec3(MiddleOf(*chosen), 0));
}

void GUIKeyboard::Disabled() {
    lift(engine::TouchPhase::Cancelled);  // or it would stay down in the next scene
}

void GUIKeyboard::on_arrow(Vec2 direction) {
    if (!chosen) return on_tab(1);
    if (auto* slider = chosen->Find<engine::Slider>(); slider && direction.x != 0)
        return slider->SetValue(slider->Value() +
                                direction.x * kSliderStep * (slider->Maximum() - slider->Minimum()));
    if (SceneObject* next = next_towards(direction, *chosen, reachable_controls())) choose(*next);
}

void GUIKeyboard::on_tab(int step) {
    const Controls controls = reachable_controls();
    if (controls.empty()) return;
    const auto at = std::ranges::find(controls, chosen.Get());
    if (at == controls.end()) return choose(main_of(controls) ? *main_of(controls) : *controls.front());
    const auto count = std::ssize(controls);
    choose(*controls[static_cast<std::size_t>((at - controls.begin() + step + count) % count)]);
}

void GUIKeyboard::on_enter() {
    if (chosen) {
        if (!chosen->Find<engine::Slider>()) press_at(MiddleOf(*chosen));
        return;
    }
    if (!is_in_window() || is_last_window_fading()) return;
    const Controls controls = reachable_controls();
    if (controls.empty()) return press_at(engine::Interface::ScreenSize() / 2.f);  // "any click goes on"
    if (SceneObject* main = main_of(controls)) return press_at(MiddleOf(*main));
    choose(clicked_entry && is_reachable(*clicked_entry) ? *clicked_entry : *controls.front());
}

void GUIKeyboard::follow_panel() {
    const bool is_due = frames_until_panel > 0 && --frames_until_panel == 0;
    if (!chosen) {
        panel_opener = nullptr;
    } else if (!is_reachable(*chosen)) {
        if (panel_opener && is_reachable(*panel_opener)) choose(*std::exchange(panel_opener, nullptr));
    } else if (is_due) {
        SceneObject* const main = main_of(reachable_controls());
        if (!main || main->FindAbove<GUIWindow>() == chosen->FindAbove<GUIWindow>()) return;
        panel_opener = chosen;
        choose(*main);
    }
}

void GUIKeyboard::choose(SceneObject& control) {
    chosen = control;
    scroll_into_view(control);
    pointer = MiddleOf(control);
    engine::Input::Feed::PointerMoved(pointer);
}

void GUIKeyboard::press_at(Vec2 pixel) {
    press = pointer = pixel;
    frames_until_panel = 3;
    engine::Input::Feed::TouchChanged(engine::kMouseTouch, pixel, engine::TouchPhase::Began);
}

void GUIKeyboard::lift(engine::TouchPhase phase) {
    if (press) engine::Input::Feed::TouchChanged(engine::kMouseTouch, *press, phase);
    press.reset();
}
