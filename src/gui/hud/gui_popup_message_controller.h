#pragma once

#include <cstdint>
#include <deque>
#include <string_view>

#include "core/animations/anchored_position_animation.h"
#include "core/animations/fade_canvas_group_animation.h"
#include "engine/interface/text.h"
#include "engine/templates/template.h"

/// One line that fades in, stays for a while, and floats away. It runs on real time.
class GUIPopupMessageItem : public engine::Component {
public:
    void Show(std::string_view text_key, float duration);
    void Hide();
    bool IsHidden() const { return state == State::Hidden; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    enum class State : std::int32_t { Hidden, FadingIn, Visible, FadingOut };

    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::Text> text;
    FadeCanvasGroupAnimation fadeAnimation;
    AnchoredPositionAnimation slideUpAnimation;

    State state = State::Hidden;
    float visible_timer = 0, show_duration = 0;
};

/// Short notices at the top of the screen; a new one pushes the last one out. In a scene without a controller
/// nothing shows.
class GuiPopupMessageController : public engine::Component {
public:
    static void Show(std::string_view text_key, float duration);
    /// A message that has gone hands itself back.
    static void Release(GUIPopupMessageItem& item);

    void Describe(engine::Fields& fields) override;
    void Created() override { instance = this; }

private:
    GUIPopupMessageItem* take();

    static inline engine::Ref<GuiPopupMessageController> instance;

    engine::Asset<engine::Template> messagePrefab;
    engine::Ref<GUIPopupMessageItem> active;
    std::deque<engine::Ref<GUIPopupMessageItem>> pool;
};
