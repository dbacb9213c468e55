#pragma once

namespace engine {

class Shape;

/// Shapes that stand still, drawn as one.
class MergedShapes {
public:
    void Leave(Shape&) {}
};

}  // namespace engine
