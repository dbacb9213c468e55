#include <benchmark/benchmark.h>

#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "gui/cameras/town_camera.h"
#include "idle_window.h"
#include "support/calendar.h"
#include "support/town_visit.h"

namespace {

/// A whole frame before the store, on the 26th of a month: in December with snow, fir and garlands.
void StreetDrawn(benchmark::State& state) {
    const IdleWindow window(state);
    if (!window.is_open) return;
    {
        Calendar::Set(2026, static_cast<int>(state.range(0)), 26);
        TownVisit visit;
        visit.GoToTown();  // without the innkeeper's greeting
        engine::Scene::FindAll<TownCamera>().at(0)->SetCameraToBuilding(BuildingType::Store);
        visit.Run(10);  // until the first flakes have reached the ground
        for (auto _ : state) visit.Step();
    }
    engine::Clock::SetUtcNow({});
}
BENCHMARK(StreetDrawn)->ArgName("month")->Arg(7)->Arg(12)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
