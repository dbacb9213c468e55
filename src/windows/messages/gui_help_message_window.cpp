/*
 * Shows a lesson's bubble over a dimmed screen with a hole at the control it speaks of. `Show`
 * stores the target, blocks the whole screen and then either shows the OK button or waits for the
 * control. From there `onUpdate` does the work: it watches the control, moves bubble, tip and hole
 * after it, and sets four blocking strips around it. If the control stays unusable for too long,
 * the OK button comes after all. A click on OK or a taught key is reported to the listener in the
 * same way.
 */
#include "windows/messages/gui_help_message_window.h"

#include <algorithm>
#include <cmath>

#include "core/files/game_log.h"
#include "engine/interface/interface.h"
#include "engine/scene/clock.h"
#include "gui/widgets/gui_parts.h"

namespace {

constexpr float kGap = 28;            // units between the bubble and its control, or the edge of the screen
constexpr float kCorner = 30;         // units at its corners that are too round for the tip
constexpr float kStreetButtons = 70;  // units that they take of the lower edge, beside the gap
constexpr float kPatience = 1;        // seconds that a control gets to appear

/// Above or below the control, wherever there is more room; beside it when it is too high for that.
Vec2 place_beside(const engine::Rect& control, Vec2 half_bubble, Vec2 screen) {
    const Vec2 middle = control.Middle();
    const Vec2 inwards{middle.x < screen.x / 2 ? 1 : -1, middle.y < screen.y / 2 ? 1 : -1};
    // On a screen of 1000 by 600, a control of 100 by 40 around (200, 100) and a half bubble of
    // (150, 80) give (400, 200). That height fits, so the bubble goes to (200, 200), above the
    // control. The caller's half includes the gap, which thus stays free between the two.
    const Vec2 away = middle + inwards * (Vec2(control.width, control.height) / 2.f + half_bubble);
    const bool fits_upright = away.y >= half_bubble.y && away.y <= screen.y - half_bubble.y;
    return fits_upright ? Vec2(middle.x, away.y) : Vec2(away.x, middle.y);
}

bool is_usable(const engine::SceneObject& control) {
    const auto* const button = control.Find<engine::Control>();
    return control.IsActive() && engine::Interface::IsInteractable(control) &&
           (!button || button->IsInteractable());
}

}  // namespace

void GUIHelpMessageWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("windowRect", windowRect);
    fields.Optional("tip", tip);
    fields("background", background);
    fields("blockingCanvasRect", blockingCanvasRect);
    fields("blockingCanvasGroup", blockingCanvasGroup);
    fields("leftBlockingImage", leftBlockingImage);
    fields("rightBlockingImage", rightBlockingImage);
    fields("topBlockingImage", topBlockingImage);
    fields("bottomBlockingImage", bottomBlockingImage);
    fields("okButton", okButton);
    fields("okButtonLayoutObject", okButtonLayoutObject);
    fields("text", text);
    fields("changePositionAnimation", changePositionAnimation);
    fields.Each("TaughtKey", taughtKeys);
}

void GUIHelpMessageWindow::TaughtKey::Describe(engine::Fields& fields) {
    fields("textKey", textKey);
    fields("key", key);
}

void GUIHelpMessageWindow::Init() {
    GUIWindow::Init();
    on_click(okButton, [this] {
        if (IsOpen()) runActionEvent(WindowAction::YesClicked);
    });
}

void GUIHelpMessageWindow::Show(std::string_view text_key) {
    Show(text_key, {}, true);
}

void GUIHelpMessageWindow::Show(std::string_view text_key, const HelpMessageSettings& settings,
                                bool show_ok_button) {
    // A bubble that is already up stays and only plays its move; one that is on its way out is
    // shown anew.
    if (!IsShown() || IsHiding())
        Show();
    else if (changePositionAnimation)
        changePositionAnimation->Play();
    if (blockingCanvasGroup) blockingCanvasGroup->SetBlocksPointer(true);
    GUIParts::SetTextKey(text, text_key);
    shown_key = text_key;
    target = settings;
    unusable_time = 0;
    // `onUpdate` counts down before it looks: its first run after this still blocks everything,
    // the second may open the hole.
    frames_before_update_blocking = 2;
    block_everything();
    // With neither a button nor a control there is nothing to wait for, so the button comes at
    // once.
    if (show_ok_button || target.CutoutRect)
        set_ok_shown(show_ok_button);
    else
        give_up_on_control();
}

void GUIHelpMessageWindow::set_ok_shown(bool shown) {
    waits_for_control = !shown;
    GUIParts::SetActive(okButtonLayoutObject, shown);
    GUIParts::SetShown(okButton, shown);
    // The button may change the bubble's size, which `place_bubble` reads, so the layout has to be
    // up to date first.
    engine::Interface::Arrange();
    // Makes `follow_target` place everything again even if screen and control haven't moved.
    followed = Vec4(0);
    follow_target();
}

void GUIHelpMessageWindow::Hide() {
    GUIWindow::Hide();
    if (blockingCanvasGroup) blockingCanvasGroup->SetBlocksPointer(false);
}

void GUIHelpMessageWindow::onUpdate() {
    if (changePositionAnimation) changePositionAnimation->Update();
    if (waits_for_control && IsOpen()) watch_control();
    follow_target();
    if (frames_before_update_blocking > 0) --frames_before_update_blocking;
    // Only a control that is waited for lets the pointer through; beside an OK button the hole is
    // just for show.
    if (waits_for_control && target.CutoutRect && frames_before_update_blocking == 0)
        block_around(target.CutoutRect->ScreenRect());
    else
        block_everything();
    if (IsOpen() && is_taught_key_pressed()) runActionEvent(WindowAction::YesClicked);
}

bool GUIHelpMessageWindow::is_taught_key_pressed() const {
    return std::ranges::any_of(taughtKeys, [this](const TaughtKey& taught) {
        return taught.textKey == shown_key && engine::Input::WentDown(taught.key);
    });
}

void GUIHelpMessageWindow::watch_control() {
    // Any usable frame starts the count anew: 0.6 seconds off, a moment on and 0.6 off again stay
    // below `kPatience`.
    if (target.CutoutRect && is_usable(target.CutoutRect->Object()))
        unusable_time = 0;
    else if ((unusable_time += engine::Clock::RealDelta()) > kPatience)
        give_up_on_control();
}

void GUIHelpMessageWindow::give_up_on_control() {
    const std::string position = target.Index < 0 ? "" : " at help position " + std::to_string(target.Index);
    GameLog::Error("GUIHelpMessageWindow::give_up_on_control: the control of " + shown_key + position +
                   " is missing or switched off");
    set_ok_shown(true);
}

void GUIHelpMessageWindow::follow_target() {
    const Vec2 hole = target.CutoutRect ? target.CutoutRect->ScreenRect().Middle() : Vec2(0);
    const Vec4 now(engine::Interface::ScreenSize(), hole);
    // Small moves are let pass, but `followed` stays as it was, so slow drift adds up: a step of
    // (1, 1) is a distance of 1.4 and skipped, a second one makes 2.8 and counts.
    if (glm::distance(now, followed) < 2) return;
    followed = now;
    place_bubble();
    place_tip();
    cut_hole();
}

void GUIHelpMessageWindow::place_bubble() {
    if (!windowRect) return;
    const Vec2 screen = engine::Interface::ScreenSize();
    const Vec2 half = (windowRect->Size() / 2.f + kGap) * Object().Scale().x;
    // Below the hero, who has the middle, and above the buttons of the street.
    Vec2 place{screen.x / 2, half.y + kStreetButtons * Object().Scale().x};
    if (target.Position)
        place = target.Position->Position();
    else if (target.CutoutRect)
        place = place_beside(target.CutoutRect->ScreenRect(), half, screen);
    // The lower bound is applied last, so a bubble too wide for the screen keeps its left side in
    // view: with a half of 456 on 800 pixels, x becomes 456 and not 344.
    windowRect->Object().SetPosition(Vec3(glm::max(half, glm::min(place, screen - half)), 0));
}

void GUIHelpMessageWindow::place_tip() {
    // Off first, so that each early return below leaves no tip.
    GUIParts::SetActive(tip, false);
    if (!tip || !windowRect || !target.CutoutRect) return;
    const float scale = Object().Scale().x;
    const Vec2 middle = windowRect->Object().Position(), half = windowRect->Size() / 2.f * scale;
    const Vec2 way = target.CutoutRect->ScreenRect().Middle() - middle;
    const int axis = std::abs(way.y) > half.y ? 1 : 0;  // along which the control lies beyond the bubble
    if (std::abs(way[axis]) <= half[axis]) return;

    const Vec2 straight_edge = glm::max(half - kCorner * scale, Vec2(0));
    // For a half of (200, 100) at scale 1 and a control at (250, -250) from the middle, the axis
    // is 1 and the tip goes to (170, -100): on the lower edge, 30 units short of the corner.
    Vec2 place = glm::clamp(way, -straight_edge, straight_edge);
    place[axis] = std::copysign(half[axis], way[axis]);
    const float turn = axis == 1 ? (way.y < 0 ? 0.f : 180.f) : std::copysign(90.f, way.x);
    tip->SetPose(Vec3(middle + place, 0), glm::angleAxis(glm::radians(turn), engine::kForward));
    tip->SetActive(true);
}

void GUIHelpMessageWindow::cut_hole() {
    if (!background) return;
    if (!target.CutoutRect) return background->SetTexture(nullptr);
    const engine::Sprite* shape =
        target.UseCutoutSprite && target.CutoutImage ? target.CutoutImage->GetSprite().get() : nullptr;
    UtilsMath::CreateCutoutSprite(*target.CutoutRect, shape, target.Threshold, previous_rect, out_sprite);
    background->SetTexture(out_sprite);
}

void GUIHelpMessageWindow::block_everything() {
    // Puts an empty hole at the lower right corner: on 1920 by 1080 pixels the left strip gets the
    // full width, the top one the full height and the other two nothing.
    block_around({engine::Interface::ScreenSize().x, 0, 0, 0});
}

void GUIHelpMessageWindow::block_around(const engine::Rect& pixels) {
    if (!blockingCanvasRect) return;
    const float scale = blockingCanvasRect->Object().Scale().x;
    const Vec2 screen = engine::Interface::ScreenSize();
    // A control that reaches past the edge of the screen gives a negative length, which becomes 0.
    const auto units = [scale](float length) { return std::max(0.f, length / scale); };
    if (leftBlockingImage) leftBlockingImage->SetWidth(units(pixels.x));
    if (rightBlockingImage) rightBlockingImage->SetWidth(units(screen.x - pixels.x - pixels.width));
    if (topBlockingImage) topBlockingImage->SetHeight(units(screen.y - pixels.y - pixels.height));
    if (bottomBlockingImage) bottomBlockingImage->SetHeight(units(pixels.y));
}
