/*
 * Measures the drawing of a furnished room with a varying number of figures, and counts the draw
 * calls per frame. CountCalls puts counting wrappers in place of two GL function pointers, which
 * forward to the saved ones. The loop only draws and shows, without Frame::Step, so the scene
 * stands still.
 */
#include <benchmark/benchmark.h>

#include "engine/drawing/drawing.h"
#include "engine/drawing/lights.h"
#include "engine/drawing/renderer/gl.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/component_list.h"
#include "engine/templates/scenes.h"
#include "engine/templates/template.h"
#include "game/components.h"
#include "idle_window.h"
#include "rules/game_layer.h"

using namespace engine;

namespace {

// Global, like the two saved pointers, because lambdas that serve as plain function pointers can't
// capture anything.
int calls = 0;
PFNGLDRAWELEMENTSINSTANCEDPROC draw_elements = nullptr;
PFNGLDRAWARRAYSPROC draw_arrays = nullptr;

void CountCalls() {
    // The driver's own functions must be in place here. A wrapper saved by mistake would call
    // itself without end.
    draw_elements = gl::DrawElementsInstanced;
    draw_arrays = gl::DrawArrays;
    gl::DrawElementsInstanced = [](GLenum mode, GLsizei count, GLenum type, const void* indices,
                                   GLsizei shapes) {
        ++calls;
        draw_elements(mode, count, type, indices, shapes);
    };
    gl::DrawArrays = [](GLenum mode, GLint first, GLsizei count) {
        ++calls;
        draw_arrays(mode, first, count);
    };
}

/// A furnished room with figures and eight lights.
void FurnishedRoom(benchmark::State& state) {
    const IdleWindow window(state);
    if (!window.is_open) return;
    CountCalls();
    Components::Reset();
    Components::Register(AddGameplayComponents);
    Layers::SetNames(EnumWords<GameLayer::Layer>());
    const SceneLoad load = Scenes::Load("room");
    while (load.Status() == LoadStatus::Running) {
        Assets::FinishAll();
        Frame::Step(1 / 60.0f);
    }
    const auto figure = Assets::LoadNow<Template>("Characters/HeroModel");
    // Rows of five, each figure turned 40 degrees further: figure 7 stands at x 0, z 0.3 and is
    // turned by 280.
    for (int i = 0; i < state.range(0); ++i)
        Instantiate(*figure, {-3.0f + static_cast<float>(i % 5) * 1.5f, 0, static_cast<float>(i / 5) * 0.3f},
                    FromEuler({0, static_cast<float>(i) * 40, 0}));
    while (PointLight::Active().size() < 8) Scene::Create("Lamp").Add<PointLight>();

    // Drops what was drawn while the scene loaded, so that the average covers the measured frames
    // alone.
    calls = 0;
    for (auto _ : state) {
        Drawing::DrawCameras();
        Drawing::Show();
    }
    state.counters["calls"] = calls / static_cast<double>(state.iterations());
    Scene::Reset();
}
BENCHMARK(FurnishedRoom)->ArgName("figures")->Arg(10)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
