#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/drawing/window.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "gui/cameras/town_camera.h"
#include "support/calendar.h"
#include "support/town_visit.h"

namespace {

/// A whole frame before the store, on the 26th of a month: in December with snow, fir and garlands. Only the
/// program's own share counts, so Mesa's drivers are told to do nothing.
void StreetDrawn(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "true", 0);
    if (!engine::Window::Open({.kind = engine::Window::Kind::Hidden}))
        return state.SkipWithError("nothing can be drawn here");
    {
        Calendar::Set(2026, static_cast<int>(state.range(0)), 26);
        TownVisit visit;
        visit.GoToTown();  // without the innkeeper's greeting
        engine::Scene::FindAll<TownCamera>().at(0)->SetCameraToBuilding(BuildingType::Store);
        visit.Run(10);  // until the first flakes have reached the ground
        for (auto _ : state) visit.Step();
    }
    engine::Window::Close();
    engine::Clock::SetUtcNow({});
}
BENCHMARK(StreetDrawn)->ArgName("month")->Arg(7)->Arg(12)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
