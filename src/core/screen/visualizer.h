#pragma once

#include <string_view>

#include "core/engine_types.h"
#include "engine/scene/component.h"

/// Shows developers what the game is doing: messages, the frame rate, and lines in the world. Does nothing
/// unless it is enabled.
namespace Visualizer {

void Reset();

// The game's settings set them.
inline bool is_enabled = false;
inline bool show_fps = true;
inline bool show_messages = true;
inline bool show_messages_3d = true;

/// Stands in a list on the screen for about two seconds of game time.
void Message(std::string_view text);
/// Shown for three frames; the position in parts of the screen, from its upper left.
void Message2D(Vec2 position, std::string_view text, const Color& color = {});
/// The same at a place in the world.
void Message3D(Vec3 position, std::string_view text, const Color& color = {});

// Durations are seconds of game time; 0 means one frame.
void RenderPoint(Vec3 point, const Color& color, float duration);
void RenderPoint(Vec3 point, const Color& color, float size, float duration);
void RenderPoint(Vec2 point, const Color& color, float duration);
void RenderLine3D(Vec3 start, Vec3 end, const Color& color, float duration);
void RenderLine3D(Vec3 start, Vec3 end, float duration);
void RenderSphere(Vec3 point, float radius, const Color& color, float duration);
/// `point` is the centre of the lower half ball, `height` the way from there to the upper one.
void RenderCapsule(Vec3 point, float height, float radius, const Color& color, float duration);
void RenderBoundBox(const engine::Bounds& bounds, const Color& color, float duration);
void RenderBox(Vec3 center, Vec3 half_extends, Quat orientation, const Color& color, float duration);

/// Once a frame, in the step DrawOverlay.
void Draw();

}  // namespace Visualizer

/// Counts frames by itself, and runs the game at 60 of them a second.
class FPSViewer : public engine::Component {
public:
    void Created() override;
    void Update() override;
    void DrawOverlay() override;

private:
    float fps = 0;
};
