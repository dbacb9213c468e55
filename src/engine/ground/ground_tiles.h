#pragma once

#include <memory>
#include <vector>

#include "engine/base/math.h"

/// Turns the level's shapes into walkable polygons, tile by tile. Knows nothing of the scene.
namespace engine {

/// The ground is measured in cells.
inline constexpr float kCell = 0.1f;  // metres
inline constexpr int kTileCells = 128;
/// Smaller islands are no ground: the top of a crate, the corner behind a chest.
inline constexpr float kSmallestIsland = 2;  // square metres

/// A piece of the level in world space.
struct GroundShape {
    std::vector<Vec3> points;
    std::vector<int> triangles;  // three indices each; seen from outside they run clockwise
    bool solid = false;          // convex and filled, not a mere surface
    int kind = 1;                // of GroundKind
};

/// Turned boxes that can be closed and opened later.
struct GroundGate {
    Mat4 place;  // leads from a cube of edge 2 to the world
};

/// Polygons that some gates can close.
struct GroundPatch {
    int kind;
    std::vector<int> gates;
};

struct GroundTile {
    int x = 0, z = 0;
    std::unique_ptr<unsigned char, void (*)(void*)> data{nullptr, nullptr};  // as Detour wants it
    int size = 0;
    std::vector<GroundPatch> patches;  // by the area number of the polygons
};

/// Tiles without walkable ground are left out.
std::vector<GroundTile> BuildGroundTiles(const std::vector<GroundShape>& shapes,
                                         const std::vector<GroundGate>& gates, int tile_cells = kTileCells,
                                         unsigned threads = 0);  // 0: one for each core

}  // namespace engine
