/*
 * Builds navigation tiles from world-space shapes with Recast and packs them for Detour.
 * BuildGroundTiles orders the shapes by their tops, lists them for the tiles they touch, and lets
 * several threads take tiles from a shared counter. A tile is measured in columns of cells, shrunk
 * by the walker's radius, split where gates lie, and then traced into polygons with finer heights
 * on top. The order matters: gates mark cells that are left after the shrinking, and regions are
 * formed after the marking. Threads share the shapes and gates for reading and write to the tile
 * they have taken.
 */
#include "engine/ground/ground_tiles.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <map>
#include <thread>

#include <DetourAlloc.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include "engine/ground/ground.h"

namespace engine {
namespace {

constexpr float kCellHeight = 0.05f;
using Ground::kWalkerRadius;
// Change these together with the counts in cells below: 1.8 / 0.05 = 36 high, 0.3 / 0.05 = 6 to
// climb, and the radius 0.4 / 0.1 = 4. Recast is given the cells, Detour the metres.
constexpr float kWalkerHeight = 1.8f, kWalkerClimb = 0.3f;
constexpr float kWalkerSlope = 45;  // degrees
// The same in cells.
constexpr int kRadius = 4, kHeight = 36, kClimb = 6;
// Shrinking also eats 4 cells from the outer edge of the measured field, where nothing is known
// beyond. With 7 cells of border that loss stays outside the tile itself.
constexpr int kBorder = kRadius + 3;  // so that neighbours fit together
// In cells: regions below 400 * 0.01 = 4 square metres are joined to a neighbour where possible.
constexpr int kLargestMerge = 400;
// In cells, so an outline may stray 0.13 m from the cells it follows.
constexpr float kOutlineError = 1.3f;
constexpr float kDetailDistance = 0.6f;  // metres between the points whose height is checked

// Area numbers while a tile is built. Where surfaces lie closely on each other, the highest number counts.
enum Area : unsigned char { Nothing, Walkable, Jump, Spider, NotWalkable };
// Detour keeps a polygon's area in six bits, which leaves the numbers 0 to 63.
constexpr int kMostAreas = 64;

// From the bit of a GroundKind to the area number, as from 8 to 3 for Spider. Unknown values count
// as walkable.
unsigned char area_of(int kind) {
    switch (static_cast<GroundKind>(kind)) {
        case GroundKind::NotWalkable:
            return NotWalkable;
        case GroundKind::Jump:
            return Jump;
        case GroundKind::Spider:
            return Spider;
        default:
            return Walkable;
    }
}

// Makes a deleter type out of a free function, so that the owning pointer need not store it.
template <auto Free>
struct Freer {
    void operator()(auto* thing) const { Free(thing); }
};
template <class T, auto Free>
using Owned = std::unique_ptr<T, Freer<Free>>;
using Heights = Owned<rcHeightfield, rcFreeHeightField>;
using Cells = Owned<rcCompactHeightfield, rcFreeCompactHeightfield>;

// Points into the caller's shapes, which have to outlive it.
struct PlacedShape {
    const GroundShape* shape;
    Vec3 low, high;
    std::vector<unsigned char> areas;  // of its triangles
};

// Needs at least one point, as the bounds start from the first; BuildGroundTiles skips shapes
// without.
PlacedShape place_shape(const GroundShape& shape) {
    PlacedShape placed{&shape, shape.points[0], shape.points[0], {}};
    for (const Vec3& point : shape.points) {
        placed.low = glm::min(placed.low, point);
        placed.high = glm::max(placed.high, point);
    }
    // cos 45° is about 0.707: a triangle gives ground when the upward share of its normal is
    // larger. Multiplying by the length below spares a division, and triangles without any
    // surface, with 0 <= 0, count as steep.
    const float steepest = std::cos(glm::radians(kWalkerSlope));
    for (std::size_t i = 0; i + 2 < shape.triangles.size(); i += 3) {
        const auto corner = [&](std::size_t n) {
            return shape.points[static_cast<std::size_t>(shape.triangles[i + n])];
        };
        const Vec3 normal = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
        // Only the top of something solid is looked at, so its undersides may count as well.
        const float up = shape.solid ? std::abs(normal.y) : normal.y;
        const bool steep = up <= steepest * glm::length(normal);
        placed.areas.push_back(steep ? static_cast<unsigned char>(Nothing) : area_of(shape.kind));
    }
    return placed;
}

// Hands the points over as a plain run of floats, so Vec3 must stay three floats without padding.
// Surfaces whose tops are within kClimb of each other when they merge take the higher area number.
void rasterize(rcContext& context, const PlacedShape& placed, rcHeightfield& heights) {
    const GroundShape& shape = *placed.shape;
    rcRasterizeTriangles(&context, &shape.points[0].x, static_cast<int>(shape.points.size()),
                         shape.triangles.data(), placed.areas.data(), static_cast<int>(placed.areas.size()),
                         heights, kClimb);
}

/// Fills it from bottom to top; otherwise there would be ground inside of thick walls.
/// `shell` is empty before and after.
void add_solid(rcContext& context, const PlacedShape& placed, rcHeightfield& shell, rcHeightfield& ground) {
    // The shell gets just the skin of the shape. Each column it touches is then copied to the
    // ground as one span, from the bottom of its lowest piece to the top of its highest, with the
    // area of the latter.
    rasterize(context, placed, shell);
    // One limit serves x and z because the field is square. Shapes that reach beyond it are cut
    // off at its rim.
    const auto cell = [&](float at, float start) {
        return std::clamp(static_cast<int>(std::floor((at - start) / kCell)), 0, ground.width - 1);
    };
    const int x1 = cell(placed.low.x, ground.bmin[0]), x2 = cell(placed.high.x, ground.bmin[0]);
    const int z1 = cell(placed.low.z, ground.bmin[2]), z2 = cell(placed.high.z, ground.bmin[2]);
    for (int z = z1; z <= z2; ++z) {
        for (int x = x1; x <= x2; ++x) {
            rcSpan*& column = shell.spans[x + z * shell.width];
            if (!column) continue;
            rcSpan* top = column;
            while (top->next) top = top->next;
            rcAddSpan(&context, ground, x, z, static_cast<unsigned short>(column->smin),
                      static_cast<unsigned short>(top->smax), static_cast<unsigned char>(top->area), kClimb);
            // Hangs the whole column before the shell's free spans and empties it. Left in place,
            // these spans would mix with the next solid shape.
            top->next = shell.freelist;
            shell.freelist = column;
            column = nullptr;
        }
    }
}

/// Gives the cells that a gate can close an area of their own, so that polygons end at its edges.
void mark_gate(const GroundGate& gate, int number, rcCompactHeightfield& cells,
               std::vector<GroundPatch>& patches) {
    // The gate's cube reaches from -1 to 1, so these lengths are its half edges in metres. A gate
    // flattened to nothing has no inverse and is skipped; written this way the test also catches
    // NaN.
    const Vec3 scale(glm::length(Vec3(gate.place[0])), glm::length(Vec3(gate.place[1])),
                     glm::length(Vec3(gate.place[2])));
    if (!(scale.x > 0) || !(scale.y > 0) || !(scale.z > 0)) return;
    // A walker's middle keeps its radius away, and its head may bump from below.
    const Vec3 reach(1 + kWalkerRadius / scale.x, 1, 1 + kWalkerRadius / scale.z);
    // In units of the gate. With a half height of 1 m this is 1 + 1.8 = 2.8, so floors up to 1.8 m
    // under the box are marked too. Sideways, a half width of 0.5 m gives 1 + 0.4 / 0.5 = 1.8,
    // which is 0.9 m from the middle.
    const float below = 1 + kWalkerHeight / scale.y;
    const Mat4 to_gate = glm::inverse(gate.place);
    const Vec3 middle(gate.place[3]);
    // Half the extent of the turned and widened box along the world's axes. It merely narrows the
    // search; the exact test is made in the gate's own space.
    const Vec3 half = glm::abs(Vec3(gate.place[0])) * reach.x + glm::abs(Vec3(gate.place[1])) +
                      glm::abs(Vec3(gate.place[2])) * reach.z;
    // May return `end` itself, since the loops stop before their last value. For a gate beside the
    // tile both bounds coincide and nothing is visited.
    const auto cell = [](float at, float start, int end) {
        return std::clamp(static_cast<int>(std::floor((at - start) / kCell)), 0, end);
    };
    for (int z = cell(middle.z - half.z, cells.bmin[2], cells.height),
             z_end = cell(middle.z + half.z + kCell, cells.bmin[2], cells.height);
         z < z_end; ++z) {
        for (int x = cell(middle.x - half.x, cells.bmin[0], cells.width),
                 x_end = cell(middle.x + half.x + kCell, cells.bmin[0], cells.width);
             x < x_end; ++x) {
            const rcCompactCell& column = cells.cells[x + z * cells.width];
            for (unsigned i = column.index, end = i + column.count; i < end; ++i) {
                unsigned char& area = cells.areas[i];
                if (area == Nothing) continue;
                const Vec3 at =
                    Vec3(to_gate * Vec4(cells.bmin[0] + (static_cast<float>(x) + 0.5f) * kCell,
                                        cells.bmin[1] + cells.spans[i].y * kCellHeight,
                                        cells.bmin[2] + (static_cast<float>(z) + 0.5f) * kCell, 1));
                if (std::abs(at.x) > reach.x || std::abs(at.z) > reach.z || at.y > 1 || at.y < -below)
                    continue;
                // The cell moves to a patch of the same kind with this gate added. The first five
                // patches are the plain kinds, so walkable ground in gate 2 becomes patch 5, {1,
                // {2}}, and where gate 3 overlaps it, patch 6, {1, {2, 3}}. Gates come in rising
                // order, so equal sets have equal lists.
                GroundPatch patch = patches[area];
                patch.gates.push_back(number);
                const auto known = std::find_if(patches.begin(), patches.end(), [&](const GroundPatch& p) {
                    return p.kind == patch.kind && p.gates == patch.gates;
                });
                // With the numbers used up, the cell keeps the area it had.
                if (known == patches.end() && patches.size() == kMostAreas) continue;
                // For a new patch this is the old size, the very index it is about to get. It must
                // be taken before push_back, which may invalidate the iterators.
                area = static_cast<unsigned char>(known - patches.begin());
                if (known == patches.end()) patches.push_back(std::move(patch));
            }
        }
    }
}

/// The tile and its border in cells, each with the surfaces on which a walker's middle has room.
Cells measure_tile(rcContext& context, const GroundTile& tile, const std::vector<const PlacedShape*>& shapes,
                   int tile_cells) {
    // Expects at least one shape, for the height range starts with the first. A tile of 128 cells
    // spans 12.8 m, and 14.2 m with its border.
    const float width = static_cast<float>(tile_cells) * kCell, border = kBorder * kCell;
    float low[] = {static_cast<float>(tile.x) * width - border, shapes[0]->low.y,
                   static_cast<float>(tile.z) * width - border};
    float high[] = {low[0] + width + 2 * border, shapes[0]->high.y, low[2] + width + 2 * border};
    for (const PlacedShape* shape : shapes) {
        low[1] = std::min(low[1], shape->low.y);
        high[1] = std::max(high[1], shape->high.y);
    }
    // Heights are rounded up to whole cells. With the cells half a cell lower they are rounded to the
    // nearest, and level floors keep their exact height.
    low[1] = (std::floor(low[1] / kCellHeight) - 0.5f) * kCellHeight;
    const int size = tile_cells + 2 * kBorder;

    // Both fields share origin and cell sizes, so add_solid can copy spans from one to the other
    // unchanged.
    const Heights heights(rcAllocHeightfield()), shell(rcAllocHeightfield());
    for (rcHeightfield* field : {heights.get(), shell.get()})
        rcCreateHeightfield(&context, *field, size, size, low, high, kCell, kCellHeight);
    for (const PlacedShape* shape : shapes) {
        if (shape->shape->solid)
            add_solid(context, *shape, *shell, *heights);
        else
            rasterize(context, *shape, *heights);
    }
    // This comes first: it lets low obstacles take the area of the ground they stand on, and the
    // next two take ground away at ledges and under low ceilings.
    rcFilterLowHangingWalkableObstacles(&context, kClimb, *heights);
    rcFilterLedgeSpans(&context, kHeight, kClimb, *heights);
    rcFilterWalkableLowHeightSpans(&context, kHeight, *heights);

    Cells cells(rcAllocCompactHeightfield());
    rcBuildCompactHeightfield(&context, kHeight, kClimb, *heights, *cells);
    // Blocking surfaces needed a number of their own until here, to win over floors they merge
    // with. As Nothing they now count as edges, and the shrinking below keeps the walker's radius
    // away from them.
    std::replace(cells->areas, cells->areas + cells->spanCount, static_cast<unsigned char>(NotWalkable),
                 static_cast<unsigned char>(Nothing));
    rcErodeWalkableArea(&context, kRadius, *cells);
    return cells;
}

/// Gives the tile its polygons as Detour wants them.
void pack_polygons(const rcPolyMesh& mesh, const rcPolyMeshDetail& details, GroundTile& tile) {
    // Flags carry the bit of the kind, which an area mask can test; areas carry the index into the
    // tile's patches.
    dtNavMeshCreateParams params{};
    params.verts = mesh.verts;
    params.vertCount = mesh.nverts;
    params.polys = mesh.polys;
    params.polyFlags = mesh.flags;
    params.polyAreas = mesh.areas;
    params.polyCount = mesh.npolys;
    params.nvp = mesh.nvp;
    params.detailMeshes = details.meshes;
    params.detailVerts = details.verts;
    params.detailVertsCount = details.nverts;
    params.detailTris = details.tris;
    params.detailTriCount = details.ntris;
    params.tileX = tile.x;
    params.tileY = tile.z;
    std::copy_n(mesh.bmin, 3, params.bmin);
    std::copy_n(mesh.bmax, 3, params.bmax);
    // The cells start half a cell low and round up, so a floor at 0 comes out at -0.025 + 0.05 =
    // 0.025. Half a cell less brings it back to 0.
    params.bmin[1] -= kCellHeight / 2;
    params.walkableHeight = kWalkerHeight;
    params.walkableRadius = kWalkerRadius;
    params.walkableClimb = kWalkerClimb;
    params.cs = kCell;
    params.ch = kCellHeight;
    params.buildBvTree = true;
    unsigned char* data = nullptr;
    // The tile takes over the buffer, to be freed with dtFree. On failure its data stays empty and
    // BuildGroundTiles drops it.
    if (dtCreateNavMeshData(&params, &data, &tile.size)) tile.data = {data, dtFree};
}

void build_tile(GroundTile& tile, const std::vector<const PlacedShape*>& shapes,
                const std::vector<GroundGate>& gates, int tile_cells) {
    rcContext context(false);
    const Cells cells = measure_tile(context, tile, shapes, tile_cells);
    // The order has to match Area, because a patch is found by its area number.
    for (const GroundKind kind :
         {GroundKind(0), GroundKind::Walkable, GroundKind::Jump, GroundKind::Spider, GroundKind::NotWalkable})
        tile.patches.push_back({static_cast<int>(kind), {}});
    for (std::size_t i = 0; i < gates.size(); ++i)
        mark_gate(gates[i], static_cast<int>(i), *cells, tile.patches);

    // rcBuildRegions grows its regions from these distances, so they must be there first.
    rcBuildDistanceField(&context, *cells);
    // It keeps the small ones at the tile's rim, which may go on beyond it.
    constexpr int kSmallestRegion = static_cast<int>(kSmallestIsland / (kCell * kCell) + 0.5f);
    rcBuildRegions(&context, *cells, kBorder, kSmallestRegion, kLargestMerge);
    const Owned<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
    rcBuildContours(&context, *cells, kOutlineError, 0, *outlines);
    const Owned<rcPolyMesh, rcFreePolyMesh> mesh(rcAllocPolyMesh());
    if (!rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *mesh) || mesh->npolys == 0) return;
    // Ground in a gate keeps the flag of its kind; the gate shows in the area number alone.
    for (int i = 0; i < mesh->npolys; ++i)
        mesh->flags[i] = static_cast<unsigned short>(tile.patches[mesh->areas[i]].kind);

    // Polygons lie flat over steps that can be climbed; the details follow them.
    const Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> details(rcAllocPolyMeshDetail());
    // Checks heights every 0.6 m and adds points where the flat polygon is off by more than 0.05
    // m.
    rcBuildPolyMeshDetail(&context, *mesh, *cells, kDetailDistance, kCellHeight, *details);
    // Recast lifts these points by one more cell than the polygons: a floor at 0 arrives at 0.025
    // + 0.05 = 0.075, which is 1.5 cells.
    for (int i = 0; i < details->nverts; ++i) details->verts[i * 3 + 1] -= 1.5f * kCellHeight;
    pack_polygons(*mesh, *details, tile);
}

}  // namespace

std::vector<GroundTile> BuildGroundTiles(const std::vector<GroundShape>& shapes,
                                         const std::vector<GroundGate>& gates, int tile_cells,
                                         unsigned threads) {
    std::vector<PlacedShape> placed;
    for (const GroundShape& shape : shapes)
        if (!shape.points.empty()) placed.push_back(place_shape(shape));
    // Where shapes run into each other, the one that reaches higher must come later to give its area.
    std::stable_sort(placed.begin(), placed.end(),
                     [](const PlacedShape& a, const PlacedShape& b) { return a.high.y < b.high.y; });

    // Holds pointers into `placed`, which must not change from here on. The lists keep its order
    // by height.
    std::map<std::pair<int, int>, std::vector<const PlacedShape*>> by_tile;
    const float width = static_cast<float>(tile_cells) * kCell, border = kBorder * kCell;
    // Rounds down, so that -0.5 falls into tile -1. With the border of 0.7 m, a crate from x = 13
    // to 14 goes to tile 0 as well as 1, since 12.3 / 12.8 is below 1.
    const auto tile_at = [&](float at) { return static_cast<int>(std::floor(at / width)); };
    for (const PlacedShape& shape : placed)
        for (int z = tile_at(shape.low.z - border); z <= tile_at(shape.high.z + border); ++z)
            for (int x = tile_at(shape.low.x - border); x <= tile_at(shape.high.x + border); ++x)
                by_tile[{x, z}].push_back(&shape);

    // Has its final size before the threads start, so no tile moves while it is built. tiles[i]
    // belongs to contents[i].
    std::vector<GroundTile> tiles(by_tile.size());
    std::vector<const std::vector<const PlacedShape*>*> contents;
    for (const auto& [place, inside] : by_tile) {
        tiles[contents.size()].x = place.first;
        tiles[contents.size()].z = place.second;
        contents.push_back(&inside);
    }
    // Each thread draws the next index until none is left, so no tile is built twice and slow
    // tiles do not hold up the others.
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < tiles.size();)
            build_tile(tiles[i], *contents[i], gates, tile_cells);
    };
    {
        std::vector<std::jthread> helpers;
        // The number of cores may be reported as 0. The calling thread works too: 4 threads mean 3
        // helpers, and 1 means none.
        if (threads == 0) threads = std::max(1u, std::thread::hardware_concurrency());
        while (helpers.size() + 1 < threads) helpers.emplace_back(work);
        // The helpers are joined at the end of this block, so the tiles are finished before they
        // are sorted out below.
        work();
    }
    std::erase_if(tiles, [](const GroundTile& tile) { return !tile.data; });
    return tiles;
}

}  // namespace engine
