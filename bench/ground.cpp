/*
 * Measures how long BuildGroundTiles takes for a generated level. Level makes a floor and 600
 * boxes through Box, once and outside the timing, and the arguments set the cells and the cores.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "engine/ground/ground_tiles.h"

using namespace engine;

namespace {

GroundShape Box(Vec3 low, Vec3 high) {
    GroundShape shape;
    shape.solid = true;
    // The bits of i choose low or high for x, y and z: corner 5 is binary 101, so high x, low y
    // and high z.
    for (int i = 0; i < 8; ++i)
        shape.points.push_back({i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z});
    // Two triangles for each of the six sides. The indices rely on the corner numbering above.
    shape.triangles = {0, 1, 3, 0, 3, 2, 4, 6, 7, 4, 7, 5, 0, 4, 5, 0, 5, 1,
                       2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 5, 7, 1, 7, 3};
    return shape;
}

/// A level of 120 x 120 m with 600 things standing about.
std::vector<GroundShape> Level() {
    std::vector<GroundShape> shapes{Box({-60, -1, -60}, {60, 0, 60})};
    std::minstd_rand random(1);
    std::uniform_real_distribution<float> place(-58, 58), size(0.4f, 3);
    for (int i = 0; i < 600; ++i) {
        const Vec3 low(place(random), 0, place(random));
        const float x = size(random), y = size(random), z = size(random);
        shapes.push_back(Box(low, low + Vec3(x, y, z)));
    }
    return shapes;
}

void BuildGround(benchmark::State& state) {
    const auto shapes = Level();
    for (auto _ : state)
        benchmark::DoNotOptimize(BuildGroundTiles(shapes, {}, static_cast<int>(state.range(0)),
                                                  static_cast<unsigned>(state.range(1))));
}

}  // namespace

// Wall time is taken because work on other threads would not show in the main thread's processor
// time.
BENCHMARK(BuildGround)
    ->ArgNames({"cells", "cores"})
    ->Args({128, 0})
    ->Args({128, 1})
    ->Args({1200, 1})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
