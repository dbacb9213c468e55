/*
 * Drives the town camera through the scroll view. Taps, keys and outside calls set a glide target,
 * the glide moves the scroll view, the camera takes its x from there, and the selection follows
 * the camera. The selection and the target are indices into the current street, one of two lists,
 * so changing streets has to clear both. The manager at the end picks two settings by screen shape
 * and has the camera blend them.
 */
#include "gui/cameras/town_camera.h"

#include <algorithm>
#include <cmath>

#include "core/math/utils_math.h"
#include "engine/input/input.h"
#include "engine/interface/interface.h"
#include "engine/physics/physics.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_keyboard.h"
#include "gui/hud/gui_reward_button.h"
#include "gui/input/game_controls.h"
#include "rules/game_layer.h"
#include "rules/game_state.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/town_building.h"

namespace {

constexpr float kBuildingScrollEps = 0.01f;
constexpr float kGlideShare = 0.1f;  // of the remaining way, each frame
constexpr float kRaycastDistance = 30;

GameEvent::EventInvoker<BuildingType> event_building_clicked;

RangeFloat blend(const RangeFloat& first, const RangeFloat& second, float share) {
    return {std::lerp(first.Min, second.Min, share), std::lerp(first.Max, second.Max, share)};
}

// Enter belongs to the street only while the GUI keyboard has no choice of its own.
bool is_enter_for_street() {
    return engine::Input::WentDown(engine::Key::Enter) && !GUIKeyboard::HasChoice();
}

}  // namespace

void TownCameraSettings::Describe(engine::Fields& fields) {
    fields("cameraPositionRange", cameraPositionRange);
    fields("cameraNormalPositionRange", cameraNormalPositionRange);
}

GameEvent::Event<BuildingType>& TownCamera::EventBuildingClicked() {
    return event_building_clicked;
}

void TownCamera::ScrollCameraToBuilding(BuildingType type) {
    if (const auto index = find(type)) glide_to(*index);
}

void TownCamera::SetCameraToBuilding(BuildingType type) {
    const auto index = find(type);
    if (!index || !scrollRect) return;
    // The scroll view runs against the street, so a building at 0.25 needs the scroll position
    // 0.75.
    scrollRect->SetNormalizedPosition({1 - (*street)[*index].ClickPosition, 0});
    select(index);
}

void TownCamera::SetSeason(GameSeason season) {
    for (const BuildingRange& entry : *street) entry.Building->SetSeason(season);
}

void TownCamera::SetOptions(const TownCameraSettings& first, const TownCameraSettings& second, float share) {
    if (!gameCamera || !first.Camera() || !second.Camera()) return;
    share = std::clamp(share, 0.0f, 1.0f);
    gameCamera->fieldOfView = std::lerp(first.Camera()->fieldOfView, second.Camera()->fieldOfView, share);
    cameraPositionRange = blend(first.CameraPositionRange(), second.CameraPositionRange(), share);
    cameraNormalPositionRange =
        blend(first.CameraNormalPositionRange(), second.CameraNormalPositionRange(), share);
    // Forgetting the position makes the next frame place the camera by the new ranges, even if
    // nobody has scrolled.
    last_scroll_position.reset();
}

void TownCamera::BuildingRange::Describe(engine::Fields& fields) {
    fields("Building", Building);
    fields("ClickPosition", ClickPosition);
    fields("PositionRange", PositionRange);
}

void TownCamera::Describe(engine::Fields& fields) {
    fields("cameraPositionRange", cameraPositionRange);
    fields("cameraNormalPositionRange", cameraNormalPositionRange);
    fields("scrollRect", scrollRect);
    fields("buildings", buildings);
    fields("eventBuildingsRanges", eventBuildingsRanges);
}

void TownCamera::Created() {
    GameCamera::Created();
    // Later code uses Building without a test, so entries without one go before a street is chosen
    // and indices into it are kept.
    for (auto* entries : {&buildings, &eventBuildingsRanges})
        std::erase_if(*entries, [](const BuildingRange& entry) { return !entry.Building; });
    choose_street();
    SeasonsAndHolidaysManager::EventHolidayChanged().Connect(connections, [this] { choose_street(); });
}

void TownCamera::place() {
    if (!scrollRect) return;
    // On an empty street nothing is selected, and both handlers read the selection without a test.
    if (current_selected && !GameState::IsPaused()) {
        handle_tap();
        handle_keys();
    }
    // Comes after the keys: an Enter noted during the pause is still set for them in the first
    // running frame, and is cleared here right after.
    notice_early_enter();
    // The glide goes first, so that the camera follows its step in the same frame.
    glide();
    follow_scroll_view();
}

void TownCamera::choose_street() {
    // Must run while `street` is still the old list, as the index to deselect belongs to that one.
    select({});
    glide_target.reset();
    street = SeasonsAndHolidaysManager::IsTownHasHolidayBuilding() ? &eventBuildingsRanges : &buildings;
    update_selection();
}

std::optional<std::size_t> TownCamera::find(BuildingType type) const {
    for (std::size_t i = 0; i < street->size(); ++i)
        if ((*street)[i].Building->Type() == type) return i;
    return {};
}

void TownCamera::select(std::optional<std::size_t> index) {
    if (current_selected) (*street)[*current_selected].Building->SetSelected(false);
    current_selected = index;
    if (current_selected) (*street)[*current_selected].Building->SetSelected(true);
}

void TownCamera::update_selection() {
    if (street->empty()) return;
    // A newly chosen street starts from its middle, index 2 of 5, and the search below walks on
    // from there.
    if (!current_selected) select(street->size() / 2);
    const float position = UtilsMath::ShareOf(Object().Position().x, cameraNormalPositionRange.Min,
                                              cameraNormalPositionRange.Max);
    // Walks from the current building to its neighbours, so the list must run from left to right.
    // Where ranges overlap the current one stays: with 0 to 0.4 and 0.3 to 0.7, the position 0.35
    // keeps whichever was selected, which prevents flicker at the border.
    std::size_t index = *current_selected;
    while (index > 0 && position < (*street)[index].PositionRange.Min) --index;
    while (index + 1 < street->size() && position > (*street)[index].PositionRange.Max) ++index;
    if (index == current_selected) return;
    select(index);
    event_selected_changed.Run((*street)[index].Building);
}

void TownCamera::handle_tap() {
    Vec3 point;
    // A click that the reward button took must not also open the building behind it.
    if (!gameCamera || !GameControls::IsWorldClick(point) || GUIRewardButton::WasClicked()) return;
    const engine::Ray ray = gameCamera->ViewportToRay(point);
    const auto hit = engine::Physics::Ray(ray.from, ray.direction, kRaycastDistance,
                                          {GameLayer::TownBuilding, GameLayer::TownClickObject});
    if (!hit) return;
    if (hit->object->Layer() == GameLayer::TownClickObject) {
        if (auto* const thing = hit->object->FindAbove<TownClickObject>()) thing->OnClick();
    } else if (const auto* const building = hit->object->FindAbove<TownBuilding>()) {
        // A building that is not in the current street's list opens the selected one instead.
        open(find(building->Type()).value_or(*current_selected));
    }
}

void TownCamera::handle_keys() {
    using engine::Input::WentDown;
    // During a glide the keys count from its target, because the selection may still follow the
    // buildings passed on the way. Two quick presses of D from index 1 thus lead to 3.
    const std::size_t index = glide_target.value_or(*current_selected);
    if (WentDown(engine::Key::A) && index > 0) glide_to(index - 1);
    if (WentDown(engine::Key::D) && index + 1 < street->size()) glide_to(index + 1);
    if (has_entered_early || is_enter_for_street()) open(index);
}

/// While the last window fades out the street still rests, but the player is in it already.
void TownCamera::notice_early_enter() {
    const GameGUIBase* const front = GameGUIBase::Instance();
    // Still paused with no window open means that the last one is fading.
    const bool only_fades = GameState::IsPaused() && front && !front->IsSomeWindowOpen();
    // Once noted, the Enter holds for the rest of the fade; a window that opens or the end of the
    // pause drops it.
    has_entered_early = only_fades && (has_entered_early || is_enter_for_street());
}

void TownCamera::open(std::size_t index) {
    if (index != current_selected) glide_to(index);
    event_building_clicked.Run((*street)[index].Building->Type());
}

void TownCamera::glide_to(std::size_t index) {
    // Replaces a glide under way, which goes on to the new target from wherever the scroll view
    // is.
    glide_target = index;
    select(index);
}

void TownCamera::glide() {
    if (!glide_target) return;
    const float target = 1 - (*street)[*glide_target].ClickPosition;
    // From 0.5 to a target of 0.75 the first step leads to 0.525. The steps shrink and would
    // hardly arrive, so the glide ends within 0.01 of the target, here after about 31 frames.
    const float position = std::lerp(scrollRect->NormalizedPosition().x, target, kGlideShare);
    scrollRect->SetNormalizedPosition({position, 0});
    if (std::abs(target - position) < kBuildingScrollEps) glide_target.reset();
}

void TownCamera::follow_scroll_view() {
    const float scrolled = scrollRect->NormalizedPosition().x;
    // An empty last position equals no number, so the first frame, and the one after new options,
    // always gets through. A resting scroll view leaves camera and selection as they are.
    if (std::exchange(last_scroll_position, scrolled) == scrolled) return;
    Vec3 position = Object().Position();
    // With the range -6 to 5 a scroll position of 0.25 gives 0.75 of the way, x = 2.25. A position
    // past the end, such as -0.1, would give 6.1, which the next line holds at 5.5.
    position.x = std::lerp(cameraNormalPositionRange.Min, cameraNormalPositionRange.Max, 1 - scrolled);
    position.x = std::max(cameraPositionRange.Min, std::min(position.x, cameraPositionRange.Max));
    Object().SetPosition(position);
    update_selection();
}

void TownCameraManager::AspectOptions::Describe(engine::Fields& fields) {
    fields("Width", Width);
    fields("Height", Height);
    fields("Camera", Camera);
}

void TownCameraManager::Describe(engine::Fields& fields) {
    fields("townCamera", townCamera);
    fields("aspectOptions", aspectOptions);
}

void TownCameraManager::Created() {
    // Update() uses each Camera without a test, and the ratio divides by Height.
    std::erase_if(aspectOptions,
                  [](const AspectOptions& option) { return !option.Camera || option.Height <= 0; });
    // The search in Update() needs rising ratios.
    std::ranges::sort(aspectOptions, {}, &AspectOptions::GetAspectRatio);
}

void TownCameraManager::Update() {
    const Vec2 screen = engine::Interface::ScreenSize();
    // Longer side by shorter, so a screen turned upright counts as the same shape.
    const float aspect = std::max(screen.x, screen.y) / std::min(screen.x, screen.y);
    // The exchange stands last, so a shape is remembered only once there are a camera and options
    // to apply it to.
    if (!townCamera || aspectOptions.empty() || std::exchange(current_aspect, aspect) == aspect) return;
    // The search leaves out the last option, so `upper` is valid even for a screen wider than all
    // of them. With 4:3, 16:9 and 21:9, a screen of 2.0 falls between the last two, 0.4 of the
    // way.
    const auto upper = std::ranges::lower_bound(aspectOptions.begin(), aspectOptions.end() - 1, aspect, {},
                                                &AspectOptions::GetAspectRatio);
    // A screen no wider than the narrowest option gets that one on both sides.
    const auto lower = upper == aspectOptions.begin() ? upper : upper - 1;
    townCamera->SetOptions(*lower->Camera, *upper->Camera,
                           UtilsMath::ShareOf(aspect, lower->GetAspectRatio(), upper->GetAspectRatio()));
}
