#pragma once

#include <string>

#include "core/animations/value_animations.h"
#include "core/sound/sound_manager.h"
#include "engine/interface/canvas.h"
#include "engine/interface/image.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"

/// Gives a fallen hero seven seconds to get up: for diamonds, for a film, or for nothing when the player has
/// bought the films away.
class GUIResurrectionWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    /// Unless he has got up, the run ends here. Only the first one after a `Show` does anything.
    void Hide() override;
    /// The countdown stands still meanwhile. The close button goes on working.
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override;
    void show_time();
    void show_ad_readiness();
    void on_diamonds_click();
    void on_ads_click();
    void resurrect();

    engine::Ref<engine::Text> title, count, resText, diamondsCount;
    engine::Ref<engine::Image> timeImage;
    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<engine::Button> diamondsButton, adsButton;
    engine::Ref<engine::CanvasGroup> adsButtonCanvasGroup;
    engine::Ref<GUIInteractableButton> resurrectButton;
    std::string titleLocalizationKey = "res_window_title",
                resurrectionLocalizationKey = "res_window_resurrect";
    ScaleAnimation countAnimation;  // with each new number
    SoundId countSound;

    float hide_timer = 0;  // seconds
    bool is_resurrected = false;
};
