/*
 * Looks up interface objects by name in the current scene and plays the pointer and the keyboard
 * on them. A name becomes an object, the object a pixel, and the pixel a touch that is fed to the
 * input. After feeding it, the press and release functions step StartedGame, so game time passes
 * inside these calls.
 */
#include "support/screen.h"

#include <span>
#include <stdexcept>

#include "engine/interface/interface.h"
#include "engine/interface/text.h"
#include "engine/scene/scene.h"
#include "support/started_game.h"

using namespace engine;

namespace {

// "A/B" first seeks an active A among these objects, then B anywhere below it. An A without such a
// B doesn't end the search: the next one is tried.
SceneObject* find_among(std::span<SceneObject* const> objects, std::string_view names) {
    const std::string_view first = names.substr(0, names.find('/'));
    for (SceneObject* object : objects) {
        if (!object->IsActive() || object->Name() != first) continue;
        if (first.size() == names.size()) return object;
        if (SceneObject* found = find_among(object->Children(), names.substr(first.size() + 1))) return found;
    }
    // Only now does the search go deeper, with all the names, so a match among the siblings
    // themselves wins over one below them.
    for (SceneObject* object : objects)
        if (SceneObject* found = object->IsActive() ? find_among(object->Children(), names) : nullptr)
            return found;
    return nullptr;
}

SceneObject& must_find(std::string_view names) {
    SceneObject* object = Screen::Find(names);
    if (!object) throw std::runtime_error("the screen doesn't show " + std::string(names));
    return *object;
}

}  // namespace

SceneObject* Screen::Find(std::string_view names) {
    return find_among(Scene::Roots(), names);
}

Vec2 Screen::MiddleOf(std::string_view names) {
    Interface::Arrange();
    const Rect place = Rectangle::For(must_find(names)).ScreenRect();
    return place.Middle();
}

std::string Screen::TextOf(std::string_view names) {
    return Ref<Text>(must_find(names).FindBelow<Text>())->Content();
}

void Screen::PressAt(Vec2 pixel) {
    Input::Feed::TouchChanged(kMouseTouch, pixel, TouchPhase::Began);
    StartedGame::Step();
}

void Screen::ReleaseAt(Vec2 pixel) {
    Input::Feed::TouchChanged(kMouseTouch, pixel, TouchPhase::Ended);
    StartedGame::Step();
}

void Screen::ClickAt(Vec2 pixel) {
    PressAt(pixel);
    ReleaseAt(pixel);
}

void Screen::Click(std::string_view names) {
    ClickAt(MiddleOf(names));
}

// At 60 frames a second 0.03 s is 1.8 frames, rounded to two with the key down and two with it up.
void Screen::Tap(Key key) {
    StartedGame::Hold(key, 0.03f);
    StartedGame::Run(0.03f);
}

void Screen::Settle() {
    StartedGame::Run(0.3f);
}

void Screen::PressWithKeys(const SceneObject* control) {
    const auto is_there = [control] {
        return control->Find<Rectangle>()->ScreenRect().Contains(Input::PointerPosition());
    };
    // The first Tab is pressed even if the pointer is on the control already; after 30 he presses
    // Enter wherever he is.
    for (int taps = 0; taps == 0 || (taps < 30 && !is_there()); ++taps) Tap(Key::Tab);
    Tap(Key::Enter);
    Settle();
}
