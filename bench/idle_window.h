#pragma once

#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/drawing/window.h"

/// For measurements with drawing. Only the program's own share counts, so Mesa's drivers are told to do
/// nothing; GALLIUM_NOOP=false measures with them.
struct IdleWindow {
    explicit IdleWindow(benchmark::State& state) {
        setenv("GALLIUM_NOOP", "true", 0);
        is_open = engine::Window::Open({.kind = engine::Window::Kind::Hidden});
        if (!is_open) state.SkipWithError("nothing can be drawn here");
    }
    ~IdleWindow() { engine::Window::Close(); }

    bool is_open = false;
};
