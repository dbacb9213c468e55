#pragma once

#include "engine/scene/scene_object.h"

/// Interpolation of bodies. Pictures come more often than physics steps. So that nothing moves in jerks, they
/// show each body on its way between its last two places; components and queries always deal with the true
/// poses.
namespace engine::ShownMotion {

/// Where the next picture shows an object: for cameras and labels that go along with a moving one.
Vec3 PositionOf(const SceneObject& object);

/// Called by the frame only: how much of the way is behind them. 1 is the true place.
void SetShare(float passed);
/// Puts all bodies where the picture is to show them, and back.
void Begin();
void End();

}  // namespace engine::ShownMotion
