#pragma once

#include "engine/interface/node_part.h"
#include "engine/interface/pointer.h"

namespace engine {

/// Moves a content larger than itself, by dragging, by the wheel or by code. It cuts nothing off; a RectMask
/// on the same object does.
class ScrollView : public NodePart, public IDragHandler, public IWheelHandler {
public:
    Rectangle* Content() const { return content ? &Rectangle::For(*content) : nullptr; }

    /// From (0, 0), the left and lower end, to (1, 1), the right and upper end.
    Vec2 NormalizedPosition();
    void SetNormalizedPosition(Vec2 position);

    void Describe(Fields& fields) override;
    void Created() override;
    void LateUpdate() override;
    bool TakesHits() const override { return true; }
    void DragBegan(const PointerEvent& event) override;
    void Dragged(const PointerEvent& event) override;
    void DragEnded(const PointerEvent& event) override;
    void WheelTurned(float notches) override;

private:
    /// What the content takes up, in the view's own coordinates.
    Rect content_rect();
    /// How far the content has to move to lie within its limits.
    Vec2 way_back();
    void move(Vec2 way);

    Ref<SceneObject> content;  // the first node below unless named
    bool horizontal = true, vertical = true;
    bool elastic = false;  // gives a little beyond its ends and comes back
    float wheel_step = 60;
    bool is_dragged = false;
};

}  // namespace engine
