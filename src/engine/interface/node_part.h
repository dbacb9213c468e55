#pragma once

#include <optional>

#include "engine/interface/rectangle.h"
#include "engine/scene/component.h"

namespace engine {

class Painter;

inline Color Times(const Color& a, const Color& b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

/// What holds for a node because of itself and everything above it.
struct NodeState {
    Color tint;
    std::optional<Rect> clip;   // in pixels
    float pixels_per_unit = 1;  // of the canvas; nodes may be scaled further
    bool takes_hits = true;
};

/// A component that draws, arranges or catches pointers on an interface node. A class that overrides Enabled
/// or Disabled calls these too.
class NodePart : public Component {
public:
    Rectangle& Node() const { return Rectangle::For(Object()); }

    void Enabled() override;
    void Disabled() override;

    /// Changes what holds for this node and everything below.
    virtual void Pass(NodeState&) {}
    virtual void Draw(Painter&, const NodeState&) {}
    /// Whether a pointer at this place inside the rectangle meets something.
    virtual bool TakesHits() const { return false; }

    /// The length that its content asks for along an axis (0: x, 1: y); 0 without any.
    virtual float PreferredLength(int) { return 0; }
    /// Whether the node is as long as its content along this axis.
    virtual bool FitsContent(int) const { return false; }
    /// Places the nodes below along an axis. x comes first, since heights depend on widths.
    virtual void Arrange(int) {}
};

}  // namespace engine
