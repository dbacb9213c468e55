#pragma once

#include <optional>
#include <span>

#include "engine/base/math.h"
#include "engine/drawing/batch.h"
#include "engine/input/input.h"
#include "engine/interface/rectangle.h"

/// All canvases of the scene: their layout, their picture, and who gets the pointer.
namespace engine {

class Canvas;

namespace Interface {

void Reset();

/// The window's, in pixels, unless a test has set another one.
Vec2 ScreenSize();
void SetScreenSize(std::optional<Vec2> pixels);

/// One finger's news. Handlers hear of it before this returns.
void SendPointer(const Touch& touch);
/// The mouse hovers here; it need not be pressed.
void MoveCursor(Vec2 position);
void TurnWheel(Vec2 position, float notches);
/// Hands over what the player's fingers did in this frame.
void FollowInput();

/// Whether a press that has moved this far, in pixels, is a drag. It stays one when it comes back.
bool IsDrag(Vec2 way);

/// The topmost node that takes hits there, or null.
SceneObject* FindAt(Vec2 pixel);
/// Whether a touch there belongs to the interface.
inline bool IsOver(Vec2 pixel) {
    return FindAt(pixel) != nullptr;
}
/// Whether no canvas group above switches the node off.
bool IsInteractable(const SceneObject& node);

/// Arranges everything that has changed. Each frame does it before drawing; whoever needs sizes at once
/// calls it for a part.
void Arrange();
void Arrange(Rectangle& node);

/// What there is to draw, from the back to the front. Holds until the next call.
std::span<const Batch> Paint();

/// Canvases announce themselves.
void AddCanvas(Canvas& canvas);
void RemoveCanvas(Canvas& canvas);

}  // namespace Interface
}  // namespace engine
