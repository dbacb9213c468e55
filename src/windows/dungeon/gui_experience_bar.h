#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "core/animations/animation_container.h"
#include "core/animations/fade_canvas_group_animation.h"
#include "core/animations/image_animations.h"
#include "core/animations/ulong_numbers_animation.h"
#include "engine/interface/text.h"
#include "windows/dungeon/run_gains.h"

/// The hero's level and his bar in the loot window. The bar runs over as often as he has risen, each time
/// with light and sound.
class GUIExperienceBar {
public:
    void Init(GameEvent::EventConnections& connections);
    /// It stands at the start of the first one.
    void SetStretches(std::vector<RunGains::ExpLevel> all);
    /// Without any gain it is complete at once.
    void Play();
    /// To its last values, without `EventComplete`.
    void Skip();
    void Update();
    GameEvent::Event<>& EventComplete() { return event_complete; }

    void Describe(engine::Fields& fields);

private:
    void prepare_stretch();
    void on_stretch_end();
    void show_level();
    void show_number();

    engine::Ref<engine::Text> levelText, expText;
    ImageFillAnimation sliderAnimation;
    UlongNumbersAnimation sliderTextAnimation;
    ScaleAnimation levelUpTextAnimation;
    FadeCanvasGroupAnimation levelUpLightAnimation;

    AnimationContainer slider_animation_container, level_up_animation;
    std::vector<RunGains::ExpLevel> level_up_data{1};
    std::size_t stretch = 0;
    std::uint64_t next_level_exp = 0;
    GameEvent::EventInvoker<> event_complete;
};
