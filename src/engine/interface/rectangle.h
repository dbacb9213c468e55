#pragma once

#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/scene_object.h"

namespace engine {

class NodePart;

/// Where a rectangle holds on to its parent: at a corner, an edge or the middle, along a whole side, or all
/// over.
enum class At {
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
    StretchTop,  // as wide as the parent, at its upper edge
    StretchMiddle,
    StretchBottom,
    StretchLeft,  // as high as the parent, at its left edge
    StretchCenter,
    StretchRight,
    Stretch,
};

/// Room kept at the four sides. As a text: one number for all, two for the sides and for above and below, or
/// four in this order.
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;
    static bool TryParse(std::string_view text, Insets& value);
};

/// The smallest upright rectangle of the screen around one in an object's own coordinates.
Rect PixelsOf(const SceneObject& object, const Rect& own);

/// The place of an interface node in its parent. It writes its object's local position; scale and rotation
/// are the object's own. On a canvas world positions are pixels from the lower left corner of the screen.
///     <Rectangle at="TopLeft" inset="16" size="260 26"/>
///     <Rectangle at="Stretch" inset="8 8 8 40"/>
/// Moving the object itself is fine too: the anchored position follows.
class Rectangle : public Component {
public:
    static constexpr int kRank = -1000;  // in place before anybody's Created asks

    /// The object's rectangle. One that has none gets one that covers its parent.
    static Rectangle& For(SceneObject& object);
    static Rectangle* Of(const SceneObject& object);

    Vec2 Size();
    /// Keeps the anchors: a stretched rectangle stays that much smaller or larger than its parent.
    void SetSize(Vec2 value);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }

    /// From the anchors' place to the pivot, up and to the right.
    Vec2 AnchoredPosition();
    void SetAnchoredPosition(Vec2 value);

    /// In parts of the parent's size, from its lower left.
    Vec2 AnchorMin() const { return anchor_min; }
    Vec2 AnchorMax() const { return anchor_max; }
    /// Keeps anchored position and size beyond the anchors, as all of these do.
    void SetAnchors(Vec2 min, Vec2 max);
    void SetAt(At place);
    /// In parts of the own size: the point that is positioned and that scale and rotation leave in place.
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 value);

    /// In the object's own coordinates, whose origin is the pivot.
    Rect LocalRect();
    /// What it covers of the screen, in pixels; of a turned one the smallest upright rectangle around it.
    Rect ScreenRect() { return PixelsOf(Object(), LocalRect()); }

    void Describe(Fields& fields) override;
    void Created() override;

    /// For canvases and layouts: places it along one axis (0: x, 1: y), counted from the parent's left or
    /// upper edge.
    void PutInto(int axis, float start, float length);
    /// For canvases, which follow the screen and no parent.
    void MakeRoot(Vec2 root_size);
    bool IsRoot() const { return is_root; }
    /// Catches up with changes of the parent or of the object's own position.
    void Place(const Rect& parent_rect);
    /// As LocalRect, as of the last layout.
    Rect PlacedRect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
    /// The components that take part in the interface, in their order on the object.
    const std::vector<NodePart*>& Parts() const { return parts; }

private:
    friend class NodePart;
    void sync();
    void refresh();

    Vec2 anchor_min{0.5f}, anchor_max{0.5f}, pivot{0.5f};
    Vec2 position{0};
    Vec2 extra{0};  // size beyond what the anchors span
    bool is_root = false;
    bool is_placed = false;

    Vec2 size{0};
    Vec2 reference{0};                  // where the anchors put the pivot, in the parent's coordinates
    Vec2 written{0};                    // the object's position as last set from here
    const SceneObject* home = nullptr;  // the parent it was last placed in; only compared
    std::vector<NodePart*> parts;
};

}  // namespace engine
