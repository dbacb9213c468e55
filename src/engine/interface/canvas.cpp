#include "engine/interface/canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/interface.h"
#include "engine/templates/fields.h"

namespace engine {

void Canvas::Describe(Fields& fields) {
    fields("order", order);
    fields("scaling", scaling);
    fields("scaleFactor", constant_scale);
    fields("referenceSize", reference_size);
    fields("match", match);
    fields("font", font);
}

void Canvas::Created() {
    Fit();
}

void Canvas::Enabled() {
    NodePart::Enabled();
    Interface::AddCanvas(*this);
    Fit();
}

void Canvas::Disabled() {
    Interface::RemoveCanvas(*this);
    NodePart::Disabled();
}

void Canvas::Pass(NodeState& state) {
    state.pixels_per_unit = ScaleFactor();
}

void Canvas::SetConstantScale(float factor) {
    constant_scale = factor;
    Fit();
}

void Canvas::SetMatch(float value) {
    match = value;
    Fit();
}

float Canvas::ScaleFactor() const {
    if (scaling == Scaling::ConstantSize) return constant_scale;
    const Vec2 ratio = Interface::ScreenSize() / reference_size;
    return std::pow(ratio.x, 1 - match) * std::pow(ratio.y, match);
}

void Canvas::Fit() {
    const float scale = ScaleFactor();
    Node().MakeRoot(Interface::ScreenSize() / scale);
    SceneObject& root = Object();
    const Vec3 above = root.Parent() ? root.Parent()->Scale() : Vec3(1);
    if (above.x == 0 || above.y == 0 || above.z == 0) return;  // nothing of it is seen
    const Vec3 wanted = Vec3(scale) / above;
    if (root.LocalScale() != wanted) root.SetLocalScale(wanted);
    if (root.Position() != Vec3(0)) root.SetPosition(Vec3(0));
}

void CanvasGroup::Describe(Fields& fields) {
    fields("alpha", alpha);
    fields("interactable", interactable);
    fields("blocksPointer", blocks_pointer);
}

void CanvasGroup::Pass(NodeState& state) {
    state.tint.a *= std::clamp(alpha, 0.0f, 1.0f);
    state.takes_hits &= blocks_pointer;
}

void RectMask::Describe(Fields& fields) {
    fields("padding", padding);
}

void RectMask::Pass(NodeState& state) {
    const Rect own = Node().PlacedRect();
    const Rect inner{own.x + padding.left, own.y + padding.bottom, own.width - padding.left - padding.right,
                     own.height - padding.top - padding.bottom};
    Rect clip = PixelsOf(Object(), inner);
    if (state.clip) {
        const float right = std::min(clip.x + clip.width, state.clip->x + state.clip->width);
        const float top = std::min(clip.y + clip.height, state.clip->y + state.clip->height);
        clip.x = std::max(clip.x, state.clip->x);
        clip.y = std::max(clip.y, state.clip->y);
        clip.width = right - clip.x;
        clip.height = top - clip.y;
    }
    state.clip = Rect{clip.x, clip.y, std::max(0.0f, clip.width), std::max(0.0f, clip.height)};
}

}  // namespace engine
