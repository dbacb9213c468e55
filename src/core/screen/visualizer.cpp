#include "core/screen/visualizer.h"

#include <deque>
#include <string>
#include <vector>

#include "core/math/scene_math.h"
#include "core/math/utils_math.h"
#include "core/texts/localization.h"
#include "engine/app/app.h"
#include "engine/base/numbers.h"
#include "engine/drawing/debug_lines.h"
#include "engine/drawing/window.h"
#include "engine/interface/interface.h"
#include "engine/interface/labels.h"
#include "engine/scene/clock.h"

namespace Visualizer {
namespace {

using engine::kForward;
using engine::kRight;
using engine::kUp;
using engine::DebugLines::Behind;

constexpr std::size_t kMostMessages = 25;
constexpr float kMessageTime = 2;
constexpr int kFramesShown = 3;

struct RenderMessage {
    std::string text;
    float time = 0;
};
struct RenderMessage2D {
    std::string text;
    Vec2 position;
    Color color;
    int frames = 0;
};
struct RenderMessage3D {
    std::string text;
    Vec3 position;
    Color color;
    int frames = 0;
};
struct State {
    std::deque<RenderMessage> messages;  // oldest first
    std::vector<RenderMessage2D> messages2d;
    std::vector<RenderMessage3D> messages3d;
};
State state;

void draw_label(Vec2 place, std::string text, const Color& color = {}) {
    engine::Labels::Add({place, std::move(text), color, Localization::GetLocalizationFont(FontType::Text)});
}

void draw_messages() {
    std::erase_if(state.messages,
                  [](auto& message) { return (message.time += engine::Clock::Delta()) > kMessageTime; });
    float line = 0;
    for (const auto& message : state.messages) draw_label({10, 10 * line++}, message.text);
}

void draw_messages_2d() {
    std::erase_if(state.messages2d, [](auto& message) { return ++message.frames > kFramesShown; });
    const Vec2 screen = engine::Interface::ScreenSize();
    for (const auto& message : state.messages2d)
        draw_label(message.position * screen, message.text, message.color);
}

void draw_messages_3d() {
    const engine::Camera* camera = UtilsMath::current_camera;
    if (!camera) return state.messages3d.clear();
    std::erase_if(state.messages3d, [](auto& message) { return ++message.frames > kFramesShown; });
    const float height = engine::Interface::ScreenSize().y;
    for (const auto& message : state.messages3d) {
        const Vec3 pixel = camera->WorldToPixel(message.position);
        draw_label({pixel.x, height - pixel.y}, message.text, message.color);
    }
}

/// How the lines of one shape look.
struct Pen {
    Color color;
    float duration;
    Behind behind;

    void Line(Vec3 from, Vec3 to) const {
        if (is_enabled) engine::DebugLines::Add({from, to, color, duration, behind});
    }
    /// Turns `radius` about the axis.
    void Arc(Vec3 center, Vec3 radius, Vec3 axis, float degrees, int segments) const {
        Vec3 from = center + radius;
        for (int i = 1; i <= segments; ++i) {
            const float angle = degrees * static_cast<float>(i) / static_cast<float>(segments);
            const Vec3 to = center + UtilsMath::RotateVector(radius, axis, angle);
            Line(from, to);
            from = to;
        }
    }
};

std::string fps_text(float fps) {
    return "FPS: " + std::to_string(engine::ToInteger<int>(fps).value_or(0));
}

}  // namespace

void Reset() {
    state = {};
    is_enabled = false;
    show_fps = show_messages = show_messages_3d = true;
}

void Message(std::string_view text) {
    if (!is_enabled || !show_messages) return;
    state.messages.push_back({std::string(text)});
    if (state.messages.size() > kMostMessages) state.messages.pop_front();
}

void Message2D(Vec2 position, std::string_view text, const Color& color) {
    if (is_enabled && show_messages) state.messages2d.push_back({std::string(text), position, color});
}

void Message3D(Vec3 position, std::string_view text, const Color& color) {
    if (is_enabled && show_messages_3d) state.messages3d.push_back({std::string(text), position, color});
}

void RenderPoint(Vec3 point, const Color& color, float duration) {
    RenderPoint(point, color, 0.1f, duration);
}

void RenderPoint(Vec3 point, const Color& color, float size, float duration) {
    const Pen pen{color, duration, Behind::Shown};
    pen.Line(point - kRight * size, point + kRight * size);
    pen.Line(point - kUp * size, point + kUp * size);
}

void RenderPoint(Vec2 point, const Color& color, float duration) {
    RenderPoint(Vec3(point, 0), color, duration);
}

void RenderLine3D(Vec3 start, Vec3 end, const Color& color, float duration) {
    Pen{color, duration, Behind::Shown}.Line(start, end);
}

void RenderLine3D(Vec3 start, Vec3 end, float duration) {
    RenderLine3D(start, end, Color(), duration);
}

void RenderSphere(Vec3 point, float radius, const Color& color, float duration) {
    const Pen pen{color, duration, Behind::Hidden};
    pen.Arc(point, kRight * radius, kUp, 360, 32);
    pen.Arc(point, kUp * radius, kForward, 360, 32);
    pen.Arc(point, kForward * radius, kRight, 360, 32);
}

void RenderCapsule(Vec3 point, float height, float radius, const Color& color, float duration) {
    const Pen pen{color, duration, Behind::Hidden};
    const Vec3 top = point + kUp * height, right = kRight * radius, forward = kForward * radius;
    pen.Arc(point, right, kUp, 360, 16);
    pen.Arc(top, right, kUp, 360, 16);
    pen.Arc(point, -right, kForward, 180, 16);
    pen.Arc(point, forward, kRight, 180, 16);
    pen.Arc(top, right, kForward, 180, 16);
    pen.Arc(top, -forward, kRight, 180, 16);
    for (const Vec3 side : {right, -right, forward, -forward}) pen.Line(point + side, top + side);
}

void RenderBoundBox(const engine::Bounds& bounds, const Color& color, float duration) {
    RenderBox(bounds.center, bounds.extents, engine::kNoRotation, color, duration);
}

void RenderBox(Vec3 center, Vec3 half_extends, Quat orientation, const Color& color, float duration) {
    const Pen pen{color, duration, Behind::Shown};
    const auto corner = [&](int number) {
        const Vec3 side(number & 1 ? 1 : -1, number & 2 ? 1 : -1, number & 4 ? 1 : -1);
        return center + orientation * (half_extends * side);
    };
    for (int from = 0; from < 8; ++from)
        for (const int axis : {1, 2, 4})
            if (!(from & axis)) pen.Line(corner(from), corner(from | axis));
}

void Draw() {
    if (!is_enabled) return;
    if (show_fps)
        draw_label({engine::Interface::ScreenSize().x * 0.9f, 5}, fps_text(1 / engine::Clock::RealDelta()));
    draw_messages();
    draw_messages_2d();
    draw_messages_3d();
}

}  // namespace Visualizer

void FPSViewer::Created() {
    engine::App::SetFrameLimit(60);
    engine::Window::SetVerticalSync(false);
}

void FPSViewer::Update() {
    fps = 1 / engine::Clock::RealDelta();
}

void FPSViewer::DrawOverlay() {
    Visualizer::draw_label({engine::Interface::ScreenSize().x - 100, 5}, Visualizer::fps_text(fps));
}
