#include "engine/ground/ground.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <set>

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include "engine/base/log.h"
#include "engine/ground/ground_tiles.h"
#include "engine/ground/level_shapes.h"
#include "engine/scene/scene.h"
#include "engine/templates/fields.h"

namespace engine {
namespace {

/// How far beside the ground a path may start or end: whoever leans on a wall stands a little outside.
constexpr float kBeside = 0.5f;
constexpr int kMostNodes = 16384;
constexpr int kLongestPath = 2048;
constexpr int kMostCorners = 512;

struct Closable {
    dtPolyRef polygon;
    GroundPatch patch;
};

struct BuiltGround {
    dtNavMesh mesh;
    dtNavMeshQuery query;
    std::vector<Ref<GroundObstacle>> obstacles;  // gates of the tiles
    std::vector<Closable> closable;

    void Refresh(const Closable& part) {
        const bool closed = std::any_of(part.patch.gates.begin(), part.patch.gates.end(), [&](int gate) {
            const GroundObstacle* obstacle = obstacles[static_cast<std::size_t>(gate)];
            return obstacle && obstacle->IsActive();
        });
        mesh.setPolyFlags(part.polygon, closed ? 0 : static_cast<unsigned short>(part.patch.kind));
    }
};

std::unique_ptr<BuiltGround> built;

void add_tile(GroundTile& tile) {
    dtTileRef added = 0;
    if (dtStatusFailed(built->mesh.addTile(tile.data.get(), tile.size, DT_TILE_FREE_DATA, 0, &added))) {
        log::Error("the ground of a tile of the level could not be used");
        return;
    }
    tile.data.release();
    const dtMeshTile* there = built->mesh.getTileByRef(added);
    const dtPolyRef first = built->mesh.getPolyRefBase(there);
    for (int i = 0; i < there->header->polyCount; ++i) {
        const GroundPatch& patch = tile.patches[there->polys[i].getArea()];
        if (patch.gates.empty()) continue;
        built->closable.push_back({first | static_cast<dtPolyRef>(i), patch});
        built->Refresh(built->closable.back());
    }
}

/// In square metres.
float size_of(const dtMeshTile& tile, const dtPoly& polygon) {
    const auto corner = [&](int i) { return &tile.verts[polygon.verts[i] * 3]; };
    float size = 0;
    for (int i = 2; i < polygon.vertCount; ++i)
        size += std::abs(dtTriArea2D(corner(0), corner(i - 1), corner(i))) / 2;
    return size;
}

struct Island {
    std::vector<dtPolyRef> polygons;
    float size = 0;
};

/// All that can be reached from there. Gates don't part islands, be they closed or not.
Island island_around(dtPolyRef start, std::set<dtPolyRef>& seen) {
    Island island{{start}};
    for (std::size_t next = 0; next < island.polygons.size(); ++next) {
        const dtMeshTile* tile = nullptr;
        const dtPoly* polygon = nullptr;
        built->mesh.getTileAndPolyByRefUnsafe(island.polygons[next], &tile, &polygon);
        island.size += size_of(*tile, *polygon);
        for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = tile->links[link].next)
            if (seen.insert(tile->links[link].ref).second) island.polygons.push_back(tile->links[link].ref);
    }
    return island;
}

void close(const Island& island) {
    for (const dtPolyRef polygon : island.polygons) built->mesh.setPolyFlags(polygon, 0);
    std::erase_if(built->closable, [&](const Closable& part) {
        return std::ranges::find(island.polygons, part.polygon) != island.polygons.end();
    });
}

/// Whoever stood on one would be out of everybody's reach.
void close_small_islands() {
    const dtNavMesh& mesh = built->mesh;
    std::set<dtPolyRef> seen;
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile* const tile = mesh.getTile(i);
        for (int k = 0; tile->header && k < tile->header->polyCount; ++k) {
            const dtPolyRef polygon = mesh.getPolyRefBase(tile) | static_cast<dtPolyRef>(k);
            if (!seen.insert(polygon).second) continue;
            const Island island = island_around(polygon, seen);
            if (island.size < kSmallestIsland) close(island);
        }
    }
}

void changed(const GroundObstacle& obstacle) {
    if (!built) return;
    const auto& all = built->obstacles;
    const auto found = std::find(all.begin(), all.end(), &obstacle);
    if (found == all.end()) return;
    const int gate = static_cast<int>(found - all.begin());
    for (const Closable& part : built->closable)
        if (std::count(part.patch.gates.begin(), part.patch.gates.end(), gate)) built->Refresh(part);
}

struct GroundPoint {
    dtPolyRef polygon = 0;
    Vec3 place{0};
};

std::optional<GroundPoint> find_point(Vec3 point, float radius, const dtQueryFilter& filter) {
    const Vec3 reach(radius);
    GroundPoint found;
    built->query.findNearestPoly(&point.x, &reach.x, &filter, &found.polygon, &found.place.x);
    if (!found.polygon || glm::distance(found.place, point) > radius) return {};
    return found;
}

dtQueryFilter filter_of(int area_mask) {
    dtQueryFilter filter;
    filter.setIncludeFlags(static_cast<unsigned short>(area_mask));
    return filter;
}

bool is_straight_way(const GroundPoint& from, Vec3 to, const dtQueryFilter& filter) {
    constexpr int kLongestRay = 256;
    dtPolyRef crossed[kLongestRay];
    int count = 0;
    float fraction = 0;
    Vec3 wall, reached;
    built->query.raycast(from.polygon, &from.place.x, &to.x, &filter, &fraction, &wall.x, crossed, &count,
                         kLongestRay);
    if (fraction < 0.999f || count == 0) return false;
    // The ray is level: it may have arrived on another storey.
    built->query.closestPointOnPoly(crossed[count - 1], &to.x, &reached.x, nullptr);
    return glm::distance(reached, to) < kBeside;
}

/// The search goes by the middles of edges, so its way bends at corners of tiles where nothing stands.
void drop_needless_corners(std::vector<Vec3>& corners, const dtPolyRef* polygons,
                           const dtQueryFilter& filter) {
    if (corners.size() < 3) return;
    GroundPoint last{polygons[0], corners[0]};
    std::size_t kept = 1;
    for (std::size_t i = 1; i < corners.size(); ++i) {
        if (i + 1 < corners.size() && is_straight_way(last, corners[i + 1], filter)) continue;
        last = {polygons[i], corners[i]};
        corners[kept++] = last.place;
    }
    corners.resize(kept);
}

}  // namespace

float GroundPath::Length() const {
    float length = 0;
    for (std::size_t i = 1; i < corners.size(); ++i) length += glm::distance(corners[i - 1], corners[i]);
    return length;
}

void GroundArea::Describe(Fields& fields) {
    fields("kind", kind);
}

void GroundObstacle::SetBox(Vec3 new_center, Vec3 new_size) {
    center = new_center;
    size = new_size;
}

void GroundObstacle::Describe(Fields& fields) {
    fields("center", center);
    fields("size", size);
}

void GroundObstacle::Enabled() {
    changed(*this);
}

void GroundObstacle::Disabled() {
    changed(*this);
}

void GroundSurface::Build() {
    Ground::Build(layers, floor_layers);
    built = true;
}

void GroundSurface::Describe(Fields& fields) {
    fields("layers", layers);
    fields("floorLayers", floor_layers);
}

void GroundSurface::Destroyed() {
    if (built) Ground::Clear();
}

namespace Ground {

void Build(LayerMask layers, LayerMask floor_layers) {
    Clear();
    std::vector<GroundGate> gates;
    std::vector<Ref<GroundObstacle>> obstacles;
    for (GroundObstacle* obstacle : Scene::FindAll<GroundObstacle>(Inactive::Included)) {
        const Mat4& world = obstacle->Object().WorldMatrix();
        gates.push_back({world * PoseMatrix(obstacle->Center(), kNoRotation, obstacle->Size() * 0.5f)});
        obstacles.emplace_back(obstacle);
    }
    std::vector<GroundTile> tiles = BuildGroundTiles(LevelShapes(layers, floor_layers), gates);
    if (tiles.empty()) {
        log::Warning("the level has no ground to walk on");
        return;
    }

    built = std::make_unique<BuiltGround>();
    built->obstacles = std::move(obstacles);
    dtNavMeshParams params{};
    params.tileWidth = params.tileHeight = kTileCells * kCell;
    params.maxTiles = static_cast<int>(std::bit_ceil(tiles.size()));
    // Detour has 22 bits for both numbers together.
    params.maxPolys = 1 << (22 - std::countr_zero(static_cast<unsigned>(params.maxTiles)));
    if (dtStatusFailed(built->mesh.init(&params)) ||
        dtStatusFailed(built->query.init(&built->mesh, kMostNodes))) {
        log::Error("the ground of the level is too large");
        return Clear();
    }
    for (GroundTile& tile : tiles) add_tile(tile);
    close_small_islands();
}

void Clear() {
    built.reset();
}

std::optional<Vec3> Nearest(Vec3 point, float radius, int area_mask) {
    if (!built) return {};
    const auto found = find_point(point, radius, filter_of(area_mask));
    return found ? std::optional(found->place) : std::nullopt;
}

GroundPath FindPath(Vec3 from, Vec3 to, int area_mask) {
    if (!built) return {};
    const dtQueryFilter filter = filter_of(area_mask);
    const auto start = find_point(from, kBeside, filter), end = find_point(to, kBeside, filter);
    if (!start || !end) return {};
    if (is_straight_way(*start, end->place, filter))
        return {PathStatus::Complete, {start->place, end->place}};

    static std::vector<dtPolyRef> polygons(kLongestPath);
    int count = 0;
    built->query.findPath(start->polygon, end->polygon, &start->place.x, &end->place.x, &filter,
                          polygons.data(), &count, kLongestPath);
    if (count == 0) return {};
    GroundPath path{PathStatus::Complete, std::vector<Vec3>(kMostCorners)};
    Vec3 last = end->place;
    if (polygons[static_cast<std::size_t>(count) - 1] != end->polygon) {
        path.status = PathStatus::Partial;
        built->query.closestPointOnPoly(polygons[static_cast<std::size_t>(count) - 1], &end->place.x, &last.x,
                                        nullptr);
    }
    int corners = 0;
    dtPolyRef corner_polygons[kMostCorners];
    built->query.findStraightPath(&start->place.x, &last.x, polygons.data(), count, &path.corners[0].x,
                                  nullptr, corner_polygons, &corners, kMostCorners);
    path.corners.resize(static_cast<std::size_t>(corners));
    drop_needless_corners(path.corners, corner_polygons, filter);
    return path;
}

}  // namespace Ground
}  // namespace engine
