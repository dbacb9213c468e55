/*
 * Runs the map behind the gate. Showing it binds the points once, raises the levels that the hero
 * has grown into and then builds one animation from all pieces that are due to appear. While that
 * plays, the window refuses to hide, its close button is away and a clicked point is only
 * remembered; the level window opens when the animation completes. Without an animation it opens
 * at once. One point at a time is selected, until another is clicked or the level window closes.
 */
#include "windows/town/gui_town_gate_window.h"

#include <map>
#include <utility>

#include "characters/game_player.h"
#include "engine/scene/clock.h"
#include "gui/widgets/gui_parts.h"
#include "levels/map/levels_manager.h"
#include "save/save_blocks.h"
#include "windows/town/town_gui.h"

namespace {

// One step of growth: from this hero level on, inclusive, the map point leads to the given level.
struct HarderLevel {
    std::uint64_t from_player_level;
    std::uint16_t map_point, level;
};
// Rows must stay in rising order of hero level, since a later row replaces an earlier one for the
// same point. Point 5 thus goes from 14 to 15 to 19 at hero levels 12, 22 and 31.
constexpr HarderLevel kHarderLevels[] = {{4, 1, 10},  {7, 2, 12},  {12, 5, 14}, {16, 3, 11}, {18, 6, 13},
                                         {22, 5, 15}, {31, 5, 19}, {32, 6, 20}, {34, 2, 21}, {36, 4, 23}};

/// The points grow with the hero.
void offer_harder_levels() {
    std::map<std::uint16_t, std::uint16_t> hardest;  // any change marks a point, so each is set once
    // For a hero of level 22 this leaves 1 to 10, 2 to 12, 3 to 11, 5 to 15 and 6 to 13. Below
    // level 4 the map stays empty and no point is touched.
    for (const HarderLevel& entry : kHarderLevels)
        if (entry.from_player_level <= PlayerProfile::GamePlayer().PlayerStats().Level())
            hardest[entry.map_point] = entry.level;
    for (const auto& [map_point, level] : hardest) LevelsManager::SetMapLevel(map_point, level);
}

}  // namespace

void GUITownGateWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("canvasGroup", canvasGroup);
    fields("townTitle", townTitle);
    fields("townKey", townKey);
    fields("closeButton", closeButton);
    fields("mapLevels", mapLevels);
    fields("levelWindow", levelWindow);
    fields("selection", selection);
    fields("selectionAnimation", selectionAnimation);
    fields("itemsShowDelay", itemsShowDelay);
    fields("selectionRotationSpeed", selectionRotationSpeed);
}

void GUITownGateWindow::Init() {
    GUIWindow::Init();
    // The loops over the points dereference entries without a check and rely on the empty ones
    // being gone.
    std::erase(mapLevels, nullptr);
    on_click(closeButton, [this] { HideIfOpen(); });
    GUIParts::SetActive(selection, false);
    // Picks up a click that was made while the pieces were still appearing.
    show_animation.EventComplete().Connect(connections, [this] { show_clicked_level(); });
    if (!levelWindow) return;
    levelWindow->EventWindowAction().Connect(connections, [this](WindowAction action) {
        if (action == WindowAction::Closed) deselect();
    });
}

void GUITownGateWindow::Show() {
    GUIWindow::Show();
    if (canvasGroup) canvasGroup->SetInteractable(true);
    GUIParts::SetTextKey(townTitle, townKey);
    // The order matters: the points are initialised before their state is updated, and the levels
    // are raised before the reveal reads that state, so a change made now is seen on this same
    // visit.
    bind_map_levels();
    offer_harder_levels();
    reveal_new_points();
}

void GUITownGateWindow::Hide() {
    // Leaves before anything is touched, so the map stays usable. The request is dropped, not
    // postponed.
    if (show_animation.IsPlaying()) return;
    if (canvasGroup) canvasGroup->SetInteractable(false);
    if (levelWindow) levelWindow->HideIfOpen();
    GUIWindow::Hide();
}

void GUITownGateWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton);
}

void GUITownGateWindow::onUpdate() {
    show_animation.Update();
    if (selectionAnimation) selectionAnimation->Update();
    if (selection) {
        // Scaled by the time of the frame: at -30 degrees a second, a frame of 0.1 seconds turns
        // it by -3 degrees.
        const float turn = glm::radians(selectionRotationSpeed * engine::Clock::RealDelta());
        // Each frame multiplies onto the last rotation, so rounding errors would pile up;
        // normalising keeps it a unit quaternion.
        selection->SetLocalRotation(
            glm::normalize(glm::angleAxis(turn, engine::kForward) * selection->LocalRotation()));
    }
    // Checked on each update, which is how the button comes back once the animation has ended.
    GUIParts::SetShown(closeButton, !show_animation.IsPlaying());
}

void GUITownGateWindow::bind_map_levels() {
    // The exchange returns the old value, so only the first call passes. Binding on each Show
    // would make one click run the handler several times.
    if (std::exchange(is_bound, true)) return;
    for (GUIMapLevel* entry : mapLevels) {
        entry->Init();
        entry->EventClick().Connect(connections, [this](GUIMapLevel* clicked) { on_point_click(*clicked); });
    }
}

void GUITownGateWindow::reveal_new_points() {
    show_animation.Clear();
    float delay = 0;
    for (GUIMapLevel* entry : mapLevels) {
        entry->UpdateState();
        entry->UpdateAttentionMarkState();
        if (entry->LevelState() != MapLevel::State::NeedShow) continue;
        entry->Show();
        for (std::size_t i = 0; i < entry->NumMapItems(); ++i) {
            GUIMapItem* item = entry->GetMapItem(i);
            if (!item || !item->ShowAnimanion()) continue;
            // The delay runs on across all points. At 0.5 seconds three pieces start at 0.5, 1 and
            // 1.5; if the second shares the delay of the previous one, they start at 0.5, 0.5 and
            // 1. All are added as parallel, so this delay alone spaces them out.
            if (!item->UsePreviousItemDelay()) delay += itemsShowDelay;
            show_animation.AddAnimation(*item->ShowAnimanion(), AnimationContainer::PlayMode::Forward,
                                        AnimationContainer::PlaySequence::Parallel, delay);
        }
    }
    show_animation.Play();
    if (!show_animation.IsPlaying()) return;
    // Saved as the reveal starts, not when it ends, and only if something is playing.
    PlayerProfile::SaveLevelsData(true);
    GUIParts::SetShown(closeButton, false);
}

void GUITownGateWindow::on_point_click(GUIMapLevel& entry) {
    // Must come before the assignment, because deselect works on the point still held. A click on
    // the same point keeps its selection.
    if (selected_point != entry.MapPoint()) deselect();
    selected_point = entry.MapPoint();
    selected_point->SetSelected(true);
    if (selection) {
        selection->SetActive(true);
        selection->SetPosition(selected_point->Object().Position());
    }
    if (selectionAnimation) {
        selectionAnimation->SetLooped(true);
        selectionAnimation->Play();
    }
    // Stored before the check, since show_clicked_level takes the point from here. A later click
    // during the animation replaces it, so only the last one opens.
    clicked_map_level = entry;
    if (!show_animation.IsPlaying()) show_clicked_level();
}

void GUITownGateWindow::show_clicked_level() {
    // Emptied as it is read, so an animation that ends without a click finds null and opens
    // nothing.
    const GUIMapLevel* entry = std::exchange(clicked_map_level, nullptr);
    LevelData* level = entry ? LevelsManager::GetLevel(entry->LevelID()) : nullptr;
    if (!level) return;
    // Passed on as the wish for a left position: a point to the right of this window's own
    // position puts the level window on the left.
    const bool point_is_on_the_right = entry->MapPoint()->Object().Position().x > Object().Position().x;
    TownGUI::ShowLevelWindow(*level, entry->MapLevelID(), point_is_on_the_right, this);
}

void GUITownGateWindow::deselect() {
    // May run with nothing selected, for instance on a first click.
    if (selected_point) selected_point->SetSelected(false);
    selected_point = nullptr;
    GUIParts::SetActive(selection, false);
    if (selectionAnimation) selectionAnimation->Stop();
}
