#pragma once

#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/layers.h"

/// The navigation mesh: where fighters can walk, and how to get there.
namespace engine {

/// Kinds of ground, as bits of an area mask.
enum class GroundKind { Walkable = 1, NotWalkable = 2, Jump = 4, Spider = 8 };

/// Gives the colliders of its object another kind of ground than walkable.
class GroundArea : public Component {
public:
    GroundKind Kind() const { return kind; }
    void SetKind(GroundKind new_kind) { kind = new_kind; }
    void Describe(Fields& fields) override;

private:
    GroundKind kind = GroundKind::NotWalkable;
};

/// Closes the ground in its box while it is active, and opens it again without a new build: doors, rubble.
/// It has to exist, active or not, when the ground is built, and stands still from then on.
class GroundObstacle : public Component {
public:
    Vec3 Center() const { return center; }
    Vec3 Size() const { return size; }
    void SetBox(Vec3 new_center, Vec3 new_size);
    void Describe(Fields& fields) override;
    void Enabled() override;
    void Disabled() override;

private:
    Vec3 center{0};
    Vec3 size{1};
};

enum class PathStatus { Complete, Partial, Invalid };

struct GroundPath {
    PathStatus status = PathStatus::Invalid;
    std::vector<Vec3> corners;  // with start and end; a partial path ends as near as it gets

    float Length() const;
};

/// The walkable surface of a level. The level builds it once all its pieces have arrived.
class GroundSurface : public Component {
public:
    void Build();
    void Describe(Fields& fields) override;
    void Destroyed() override;

private:
    LayerMask layers;
    LayerMask floor_layers = kAllLayers;
    bool built = false;
};

/// The ground of the surface that was built last.
namespace Ground {

/// Of the fighter that the ground is made for, a stout one: so far paths keep from walls and furniture.
inline constexpr float kWalkerRadius = 0.4f;

/// Builds it on all cores from the active colliders of these layers, and waits for it. Bodies, triggers and
/// query-only colliders are left out. Only those on `floor_layers` give ground, the others just block.
void Build(LayerMask layers, LayerMask floor_layers = kAllLayers);
void Clear();

/// The nearest point of the ground, no further than `radius`; empty when there is none.
std::optional<Vec3> Nearest(Vec3 point, float radius, int area_mask);
GroundPath FindPath(Vec3 from, Vec3 to, int area_mask);

}  // namespace Ground
}  // namespace engine
