#include "engine/drawing/debug_lines.h"

#include <algorithm>

#include "engine/drawing/quads.h"
#include "engine/scene/clock.h"

namespace engine::DebugLines {
namespace {

std::vector<Line> lines;

class Drawer final : public QuadSource {
public:
    explicit Drawer(Behind drawn) : behind(drawn) { enlist(); }

    const SceneObject* Place() const override { return nullptr; }
    const Texture* GetTexture() const override { return nullptr; }
    bool IsHiddenBySolids() const override { return behind == Behind::Hidden; }

    void AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const override {
        constexpr float nearest = 0.01f, width_at_one_metre = 0.003f;
        for (const Line& line : lines) {
            if (line.behind != behind) continue;
            float from_depth = glm::dot(line.from - eye.place, eye.forward);
            float to_depth = glm::dot(line.to - eye.place, eye.forward);
            if (std::max(from_depth, to_depth) <= nearest) continue;
            // An end behind the eye moves up to it.
            const auto cut = [&](Vec3 end, float& depth, Vec3 other_end, float other_depth) {
                if (depth >= nearest) return end;
                const float part = (nearest - depth) / (other_depth - depth);
                depth = nearest;
                return glm::mix(end, other_end, part);
            };
            const Vec3 from = cut(line.from, from_depth, line.to, to_depth);
            const Vec3 to = cut(line.to, to_depth, line.from, from_depth);
            const Vec3 side = glm::cross(to - from, from - eye.place);
            const float length = glm::length(side);
            if (length == 0) continue;  // seen as a point
            // Equally thin on the screen from end to end.
            const Vec3 at_one_metre = side * (width_at_one_metre / 2 / length);
            const Vec3 at_from = at_one_metre * from_depth, at_to = at_one_metre * to_depth;
            const std::uint32_t color = Pack(line.color);
            const QuadVertex a{from - at_from, {}, color}, b{from + at_from, {}, color};
            const QuadVertex c{to + at_to, {}, color}, d{to - at_to, {}, color};
            triangles.insert(triangles.end(), {a, b, c, a, c, d});
        }
    }

private:
    Behind behind;
};

}  // namespace

void Reset() {
    lines.clear();
}

void Add(const Line& line) {
    static const Drawer hidden(Behind::Hidden), shown(Behind::Shown);
    lines.push_back(line);
}

std::span<const Line> All() {
    return lines;
}

void Age() {
    std::erase_if(lines, [](Line& line) { return (line.seconds -= Clock::Delta()) <= 0; });
}

}  // namespace engine::DebugLines
