/*
 * Measures an interface frame in which a single text changes. FullWindow builds an inventory
 * window with a hundred slots and arranges and paints it once, so that the first layout stays
 * outside the timing. Each pass then sets the text, steps a frame and paints.
 */
#include <benchmark/benchmark.h>

#include "engine/interface/interface.h"
#include "engine/interface/text.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/component_list.h"
#include "engine/templates/template.h"
#include "game/components.h"

using namespace engine;

namespace {

/// A hundred slots with frame, icon and number, four nodes each, in a grid inside a scroll view.
SceneObject& FullWindow() {
    Components::Reset();
    Components::Register(AddGameplayComponents);
    auto& window = Instantiate(*Assets::LoadNow<Template>("GUI/Samples/Inventory"));
    SceneObject& slots = *window.FindNamed("Slots");
    const auto slot = Assets::LoadNow<Template>("GUI/Common/Slot");
    while (slots.Children().size() < 100) Instantiate(*slot, &slots);
    // Each slot must have a node "Count" with a Text, since neither lookup is checked.
    for (SceneObject* child : slots.Children()) child->FindNamed("Count")->Find<Text>()->SetContent("12");
    Interface::Arrange();
    Interface::Paint();
    return window;
}

}  // namespace

/// What a frame costs while one text changes.
static void InterfaceFrame(benchmark::State& state) {
    SceneObject& window = FullWindow();
    auto& text = *window.FindNamed("Gold")->Find<Text>();
    int gold = 0;
    std::size_t vertices = 0;
    for (auto _ : state) {
        // Counting up gives a different text in every pass, so there is always a real change to
        // handle.
        text.SetContent(std::to_string(++gold));
        Frame::Step(0.016f);
        const auto batches = Interface::Paint();
        // Starts again from zero, so the counter shows the vertices of one frame and not the sum
        // of all.
        vertices = 0;
        for (const Batch& batch : batches) vertices += batch.vertices.size();
        benchmark::DoNotOptimize(vertices);
    }
    state.counters["batches"] = static_cast<double>(Interface::Paint().size());
    state.counters["vertices"] = static_cast<double>(vertices);
    Scene::Reset();
}
BENCHMARK(InterfaceFrame)->Unit(benchmark::kMicrosecond);
