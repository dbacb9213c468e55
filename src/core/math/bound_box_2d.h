#pragma once

#include "core/engine_types.h"

/// A rectangle on the ground, along the axes. Heights matter to `Nearest` alone.
struct BoundBox2D {
    Vec3 Min{0}, Max{0};

    float Square() const;
    /// The border is outside.
    bool Inside(Vec3 point) const;
    bool Inside(const BoundBox2D& bound) const { return Inside(bound.Min) && Inside(bound.Max); }
    /// Whether the segment meets the box.
    bool Cross(Vec3 start, Vec3 end) const;
    /// Whether the circle reaches the corner on the centre's side.
    bool Cross(Vec3 center, float radius) const;
    /// The point of the border next to `point`.
    Vec3 Nearest(Vec3 point) const;
};
