#pragma once

#include <string>

#include "core/animations/animation_container.h"
#include "core/animations/fade_canvas_group_animation.h"
#include "core/sound/sound_manager.h"
#include "engine/interface/text.h"
#include "gui/front/gui_window.h"

/// One big word at a victory or a death, and below it what the run has gained. It goes by itself and opens
/// what follows.
class GUIEndLevelTextWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;

    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override;
    void on_text_shown();
    void on_text_hidden();

    engine::Ref<engine::Text> text, expText, goldText, diamondsText;
    engine::Ref<engine::SceneObject> infoObject, deathDecor, winDecor;
    Color deathTextColor, winTextColor;
    std::string deathTextLocalizationKey = "you_died", winTextLocalizationKey = "you_won";
    SoundId winSound;
    float textShowDelay = 0, textOutDelay = 0, textOutFadeDelay = 0;  // seconds
    FadeCanvasGroupAnimation backgroundAnimation, textInFadeAnimation, textOutFadeAnimation,
        infoFadeAnimation;
    ScaleAnimation textInScaleAnimation, textOutScaleAnimation;

    WaitAnimation text_wait, info_wait;
    AnimationContainer show_animation, hide_text_animation, info_hide_animation;
    bool is_hiding = false;  // the background fades out
};
