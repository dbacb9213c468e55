#pragma once

#include <memory>

#include "core/animations/fade_canvas_group_animation.h"
#include "engine/interface/canvas.h"
#include "engine/scene/component.h"

/// Covers its scene until there is something to see: until the level is built, or else until the save game is
/// loaded.
class Fader : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Started() override;
    void Update() override;

private:
    void fade_out();

    engine::Ref<engine::CanvasGroup> faderCanvas;
    std::unique_ptr<FadeCanvasGroupAnimation> fadeOutAnimation = std::make_unique<FadeCanvasGroupAnimation>();
};
