#pragma once

#include <cstdint>
#include <memory>

#include "core/animations/fade_canvas_group_animation.h"
#include "core/engine_types.h"
#include "engine/interface/image.h"
#include "engine/interface/pointer.h"
#include "engine/interface/text.h"

class ItemData;

/// Offers a potion for watching a film: in the town now and then, in a dungeon once and for a few seconds
/// when the hero is in need.
class GUIRewardButton : public engine::Component, public engine::IPressHandler, public engine::IClickHandler {
public:
    enum class Mode : std::int32_t { Town, Dungeon };

    /// While one is held down.
    static bool WasClicked() { return was_clicked; }
    bool IsShown() const { return is_shown; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;
    void Destroyed() override { let_go(); }
    void PointerPressed(const engine::PointerEvent&) override;
    void PointerReleased(const engine::PointerEvent&) override { let_go(); }
    void PointerClicked(const engine::PointerEvent&) override;

private:
    bool is_due() const;
    void show();
    void hide();
    void count_down();
    void on_hud_shown(bool shown);
    void let_go();
    static void pay(const std::shared_ptr<ItemData>& reward, Mode offered_in);

    static inline bool was_clicked = false;

    Mode mode = Mode::Town;
    engine::Ref<engine::Image> background, icon;
    engine::Ref<engine::Text> timerText;
    Color pressedColor;
    FadeCanvasGroupAnimation showAnimation;

    Color normal_color;
    float show_timer = 0;  // seconds in this scene
    float hide_timer = 0;  // seconds for which the offer still stands
    bool is_shown = false, is_hud_shown = false;
    bool was_used_already = false, was_hidden_by_hud = false;
    bool is_held = false;  // the controls are off meanwhile
    std::shared_ptr<ItemData> item;
};
