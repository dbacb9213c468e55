#pragma once

#include <deque>

#include "engine/drawing/shape.h"

namespace engine {

/// Draws the still shapes of one part of a level as a single one. A shape that moves, changes its look or is
/// destroyed leaves it by itself. Made by Drawing::MergeStatic.
class MergedShapes : public Shape {
public:
    void Take(Shape& shape);
    void Leave(Shape& shape);
    /// One of its shapes was switched on or off.
    void MemberSwitched() { outdated = true; }
    /// Builds the common model again where that is needed.
    void Prepare() override;

    void Destroyed() override;

private:
    struct Member final : PoseWatcher {
        MergedShapes* group = nullptr;
        Ref<Shape> shape;  // null after it has left
        Ref<SceneObject> object;
        void PoseChanged() override {
            if (shape) group->Leave(*shape);
        }
    };
    std::deque<Member> members;
    bool outdated = true;
};

}  // namespace engine
