#pragma once

#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

/// What a player sees of the interface and does with it. Things are named by the names on the way to them, of
/// which any can be left out: "MenuWindow/RetryButton". Only those count that are switched on.
namespace Screen {

/// Null when there is none.
engine::SceneObject* Find(std::string_view names);
// These throw then.
Vec2 MiddleOf(std::string_view names);
std::string TextOf(std::string_view names);

// Each takes the frames that it needs to be noticed; windows then still fade.
void PressAt(Vec2 pixel);
void ReleaseAt(Vec2 pixel);
void ClickAt(Vec2 pixel);
void Click(std::string_view names);
void Tap(engine::Key key);
/// Until they have.
void Settle();
/// He goes there with Tab, presses Enter and waits for the windows.
void PressWithKeys(const engine::SceneObject* control);

}  // namespace Screen
