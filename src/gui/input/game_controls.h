#pragma once

#include <cstdint>

#include "core/engine_types.h"
#include "engine/scene/layers.h"

namespace engine {
class SceneObject;
struct Ray;
enum class Key : std::uint8_t;
}  // namespace engine

/// What the player can make the hero do.
enum class ControlAction : std::int32_t { Left, Right, Up, Down, Attack, Block, Collect, Run };
/// What a finger can do.
enum class TouchAction : std::int32_t { Move, Scroll, Click };

/// Keys, the HUD's buttons and the stick as the player's actions; taps; and what lies under the pointer.
namespace GameControls {

inline constexpr Vec3 DirectionWest{-1, 0, 0}, DirectionEast{1, 0, 0};
inline constexpr Vec3 DirectionNorth{0, 0, 1}, DirectionSouth{0, 0, -1};

void Reset();
void Init();
/// One more key for an action.
void BindKey(ControlAction action, engine::Key key);
/// Each frame, before anybody asks.
void Update();

/// From 0 to 1.
float GetActionState(ControlAction action);
float GetActionStateDelta(ControlAction action);
/// Gives the value and uses the press up: it stays 0 until the player has let go.
float ClearActionState(ControlAction action);

void SetActionStateEnabled(ControlAction action, bool enabled);
/// The four directions and the stick.
void SetMoveEnabled(bool enabled);
bool SetTouchEnabled(TouchAction touch, bool enabled);
bool IsTouchEnabled(TouchAction touch);

void Enable();
/// Also lets go of everything.
void Disable();
bool IsEnabled();
/// As if all keys and fingers were let go.
void ResetStatesAndTouches();

/// Whether a tap has ended in this frame, and where: from 0 to 1, counted from the lower left. A cancelled
/// one counts too, so whoever asks tests the pause.
bool IsTouchClick(Vec3& position);
/// The same for a tap that began beside all controls.
bool IsWorldClick(Vec3& position);
/// Whether a finger that comes down on this pixel takes the stick.
bool IsMoveStickPlace(Vec2 pixel);
Vec2 GetScrollDelta();
bool IsScrollInProgress();

/// In pixels.
Vec3 CusorPosition();
Vec3 CursorHitPosition();
/// The ground below that.
Vec3 CursorGroundedHitPosition();
engine::SceneObject* UnderCursorTransform();
/// Where the pointer meets one of these layers or else the height 0. `point` is zero when it meets neither.
bool RayIntersectGround(engine::LayerMask layers, Vec3& point);
bool RayIntersectGroundPlane(const engine::Ray& ray, Vec3& point);

}  // namespace GameControls
