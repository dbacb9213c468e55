/*
 * Gives the town lessons their pace and some common helpers. begin_pause() starts a timer,
 * Update() advances it while may_go_on() agrees, and enter() ends the pause and lets the lesson's
 * update_stage() act. has_entered tells whether the current stage is still waiting or already
 * showing. Another scene tears the lesson down; back in the town it is set up again and resumes.
 */
#include "windows/lessons/town_tutorial.h"

#include <utility>

#include "core/texts/localization.h"
#include "engine/scene/clock.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/one_write.h"
#include "services/statistics/metrics.h"
#include "windows/town/town_gui.h"

namespace {

constexpr float kTownPause = 0.7f;  // seconds
constexpr std::uint64_t kGuardsGold = 500;

bool is_street_free() {
    return GameGUIBase::Instance() && !GameGUIBase::Instance()->IsSomeWindowShown();
}

}  // namespace

void TownTutorialBase::Update() {
    // Time counts only while he may go on. A window that opens after 0.5 seconds stops the timer
    // there, and the missing 0.2 follow when it is closed.
    if (isInit() && timer && may_go_on() && (*timer += engine::Clock::RealDelta()) > kTownPause) enter();
}

bool TownTutorialBase::Load(BinaryUnit& unit) {
    tear_down();  // it is read for a new scene
    cancel_pause();
    return TutorialBase::Load(unit);
}

void TownTutorialBase::resume() {
    is_street_free() ? enter() : begin_pause();  // he may be asked about a run that waits
}

void TownTutorialBase::begin_pause() {
    timer = 0.f;
    has_entered = false;
}

void TownTutorialBase::enter() {
    timer.reset();
    // Must come before update_stage(): guard_pays() saves from inside it, and saved_stage() has to
    // know by then that the stage was entered.
    has_entered = true;
    update_stage();
}

void TownTutorialBase::cancel_pause() {
    // Without a timer Update() does nothing until a new pause begins.
    timer.reset();
    has_entered = false;
}

void TownTutorialBase::on_window(WindowEvent& event, WindowAction wanted, std::function<void()> handler) {
    event.Connect(connections, [wanted, on_action = std::move(handler)](WindowAction action) {
        if (action == wanted) on_action();
    });
}

void TownTutorialBase::guard_says(std::string_view text_key, TownerMode mode) {
    GameGUIBase::ShowTownerWindow(text_key, TownerImageMode::Guard, mode, BuildingType::Unknown);
}

void TownTutorialBase::guard_pays() {
    const PlayerProfile::OneWrite whole_payment;
    Reward reward;
    reward.Gold = kGuardsGold;
    GameGUIBase::ShowRewardMessage(Localization::Translated("you_got"), reward,
                                   RewardMessageMode::AddToInventory);
    Metrics::SendCurrencyEarnedEvent(reward, Metrics::CurrencyEarnSource::Tutorial);
    PlayerProfile::SaveGame();
}

void TownTutorialBase::set_building_locked(BuildingType building, bool locked) {
    GameLock::SetBuildingMainTabLocked(building, locked);
    TownGUI::UpdateLocked(building);
}

void TownTutorialBase::open_tab(BuildingType building, int tab) {
    GameLock::SetBuildingTabLocked(building, tab, false);
    TownGUI::UpdateLocked(building);
}

void TownTutorialBase::onSceneLoaded(SceneLoadType scene) {
    if (scene != SceneLoadType::Town) return tear_down();
    if (isInit()) return;  // it has just been started
    set_up();
    resume();
}

bool TownTutorialBase::may_go_on() const {
    return !GameState::IsLeavingScene() && (plays_in_a_window() || is_street_free());
}
