#pragma once

/// One frame of the game, in the order that everything relies on.
namespace engine::Frame {

/// Everything that frames step is as in a fresh process: scene, assets, physics, input, sound and clock.
void Reset();

/// Runs a whole frame that took `real_seconds`. The windowed game, the one without a window, tests and
/// measurements all step this.
void Step(float real_seconds);

}  // namespace engine::Frame
