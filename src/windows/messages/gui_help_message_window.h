#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/screen/cutout_mask.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/front/help_message_settings.h"
#include "gui/widgets/gui_interactable_button.h"

/// The bubble of the lessons. It dims the screen but for the control it speaks of, and blocks everything
/// else. Its OK button only reports `YesClicked`.
class GUIHelpMessageWindow : public GUIWindow {
public:
    void Init() override;

    using GUIWindow::Hide;
    using GUIWindow::Show;
    /// In the middle, with its button.
    void Show(std::string_view text_key);
    /// Without a button the control in the hole can be used. When that is missing or switched off the button
    /// shows all the same, with a line in the log: whoever asks for a bubble must lead on from its OK.
    void Show(std::string_view text_key, const HelpMessageSettings& settings, bool show_ok_button);
    void Hide() override;

    void Describe(engine::Fields& fields) override;

private:
    /// A key that counts as the OK of the bubble that teaches it.
    struct TaughtKey {
        std::string textKey;
        engine::Key key = engine::Key::None;

        void Describe(engine::Fields& fields);
    };

    void onUpdate() override;
    bool is_taught_key_pressed() const;
    void set_ok_shown(bool shown);
    void watch_control();
    void give_up_on_control();
    /// Bubble and hole follow their control, also when the screen changes its size.
    void follow_target();
    void place_bubble();
    void place_tip();
    void cut_hole();
    void block_everything();
    void block_around(const engine::Rect& pixels);

    engine::Ref<engine::Rectangle> windowRect;  // the bubble
    engine::Ref<engine::SceneObject> tip;       // points from it to the control; drawn pointing down
    engine::Ref<engine::Image> background;
    engine::Ref<engine::Rectangle> blockingCanvasRect;
    engine::Ref<engine::CanvasGroup> blockingCanvasGroup;
    engine::Ref<engine::Rectangle> leftBlockingImage, rightBlockingImage, topBlockingImage,
        bottomBlockingImage;
    engine::Ref<GUIInteractableButton> okButton;
    engine::Ref<engine::SceneObject> okButtonLayoutObject;
    engine::Ref<engine::Text> text;
    std::unique_ptr<AnimationBase> changePositionAnimation;
    std::vector<TaughtKey> taughtKeys;

    HelpMessageSettings target;
    std::string shown_key;
    bool waits_for_control = false;
    float unusable_time = 0;                // seconds for which that control has been of no use
    int frames_before_update_blocking = 0;  // the control's own layout has to settle first
    Vec4 followed{0};                       // the screen's size and the middle of the hole, when it was cut
    UtilsMath::PixelRect previous_rect;
    std::shared_ptr<engine::Texture> out_sprite;
};
