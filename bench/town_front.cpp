#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_window.h"
#include "support/town_visit.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/town/town_pop_ups_manager.h"

using namespace engine;

/// What the town has besides the windows of every scene.
static void MakeTheTownsOwnWindowsAndHud(benchmark::State& state) {
    TownVisit visit;
    std::vector<Asset<Template>> layouts;
    for (const std::string name :
         {"Town/Hud", "Town/Buildings/Board", "Town/Buildings/Blacksmith", "Town/Buildings/Watchtower",
          "Town/Buildings/Inn", "Town/Buildings/Store", "Town/Guild", "Town/Reward", "WorldMap"})
        layouts.push_back(Assets::LoadNow<Template>("GUI/" + name));
    for (auto _ : state) {
        SceneObject& made = Scene::Create("Measured");
        for (const auto& layout : layouts)
            if (auto* window = Instantiate(*layout, &made).Find<GUIWindow>()) window->Init();
        state.PauseTiming();
        made.Destroy();
        visit.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(MakeTheTownsOwnWindowsAndHud)->Iterations(30)->Unit(benchmark::kMillisecond);

/// Front, pop-ups, lessons and store timers, while nothing is open.
static void TownsShareOfAFrame(benchmark::State& state) {
    const TownVisit visit;
    GameGUIBase& front = *GameGUIBase::Instance();
    for (auto _ : state) {
        front.Update();
        TownPopUpsManager::Update();
        TutorialManager::Update();
        StoresManager::Update();
    }
}
BENCHMARK(TownsShareOfAFrame)->Unit(benchmark::kMicrosecond);
