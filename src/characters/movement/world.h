#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "core/engine_types.h"
#include "engine/ground/ground.h"

/// A way over the ground, from corner to corner.
class IGamePath {
public:
    virtual ~IGamePath() = default;

    virtual int GetNumPoints() const = 0;
    virtual Vec3 GetPoint(int num) const = 0;
    /// Whether it has been planned to its end.
    virtual bool IsDone() const { return false; }
    /// Also one that only leads as near as it gets.
    virtual bool IsValid() const = 0;
    virtual float GetTotalLength() const { return 0; }
};

using OnPathDelegate = std::function<void(const std::shared_ptr<const IGamePath>&)>;

/// A way over the level's navigation mesh.
class NavMeshGamePath : public IGamePath {
public:
    /// Ends that lie beside the ground are moved onto it.
    void CalculatePath(Vec3 start, Vec3 end, int area_mask);

    int GetNumPoints() const override { return static_cast<int>(path.corners.size()); }
    Vec3 GetPoint(int num) const override { return path.corners.at(static_cast<std::size_t>(num)); }
    bool IsDone() const override { return true; }
    bool IsValid() const override;
    float GetTotalLength() const override;
    /// For developers, through the `Visualizer`.
    void Draw(const Color& color, float duration) const;

private:
    engine::GroundPath path;
};

/// Where fighters can walk.
namespace World {

namespace MoveAreas {
inline constexpr int Walkable = static_cast<int>(engine::GroundKind::Walkable);
inline constexpr int NotWalkable = static_cast<int>(engine::GroundKind::NotWalkable);
inline constexpr int Jump = static_cast<int>(engine::GroundKind::Jump);
inline constexpr int Spider = static_cast<int>(engine::GroundKind::Spider);
}  // namespace MoveAreas

/// By its name in any case; 0 for any other text.
int GetMoveArea(std::string_view text);

/// The callback gets a path, valid or not, before this returns.
void StartPath(Vec3 start, Vec3 end, int area_mask, const OnPathDelegate& callback);
/// Nobody ever has to wait for a path.
constexpr bool IsPathfindingCalculating() {
    return false;
}

}  // namespace World
