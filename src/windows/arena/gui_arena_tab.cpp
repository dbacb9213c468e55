#include "windows/arena/gui_arena_tab.h"

#include <algorithm>

#include "characters/game_player.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_numbers.h"
#include "gui/widgets/gui_parts.h"
#include "rules/balance/game_variables.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"
#include "services/ads/game_ads.h"
#include "services/statistics/metrics.h"

using ArenaManager::FightDifficulty;

namespace {

Price refresh_price() {
    return {static_cast<std::uint64_t>(std::max(GameVariables::Arena.RefreshDiamonds, 0)),
            CurrencyType::Diamond};
}

/// The answer may come when the tab has gone with its scene.
void refresh_for_film(GameAds::RewardedAdsResult result) {
    if (result == GameAds::RewardedAdsResult::RecieveReward) ArenaManager::Refresh();
}

}  // namespace

void GUIArenaTab::Show() {
    if (IsShown()) return;
    GUIBuildingTab::Show();
    shown_at = engine::Clock::RealTime();
    is_fight_chosen = false;
    show_attempts();
}

void GUIArenaTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, warmupButton, competitionButton, unequalButton, refreshButton);
}

void GUIArenaTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("warmupButton", warmupButton);
    fields("competitionButton", competitionButton);
    fields("unequalButton", unequalButton);
    fields("adsSprite", adsSprite);
    fields("diamondsSprite", diamondsSprite);
    fields("refreshIcon", refreshIcon);
    fields("refreshTimeTextKey", refreshTimeTextKey);
    fields("refreshText", refreshText);
    fields("refreshButton", refreshButton);
}

void GUIArenaTab::Created() {
    GUIBuildingTab::Created();
    on_click(warmupButton, [this] { on_fight_click(FightDifficulty::Warmup); });
    on_click(competitionButton, [this] { on_fight_click(FightDifficulty::Competition); });
    on_click(unequalButton, [this] { on_fight_click(FightDifficulty::Unequal); });
    on_click(refreshButton, [this] { on_refresh_click(); });
    ArenaManager::EventRefresh().Connect(connections, [this] {
        if (refresh_confirmation.IsOpen()) GameGUIBase::HideSystemMessage();  // it came by itself
        show_attempts();
    });
    GameAds::EventOnRewardedAdsReady().Connect(connections, [this] { show_refresh_icon(); });
}

void GUIArenaTab::Update() {
    if (GUINumbers::IsShownTimeOutOfDate(last_update_time, ArenaManager::TimeBeforeRefresh())) show_time();
}

void GUIArenaTab::show_attempts() {
    for (const auto& button : {warmupButton, competitionButton, unequalButton})
        GUIParts::SetShown(button, true);
    GUIParts::SetShown(refreshButton, ArenaManager::CanRefresh());
    show_refresh_icon();
    show_time();
}

void GUIArenaTab::show_refresh_icon() {
    GUIParts::SetSprite(refreshIcon, is_refresh_free() ? adsSprite : diamondsSprite);
}

void GUIArenaTab::show_time() {
    last_update_time = ArenaManager::TimeBeforeRefresh();
    GUIParts::SetText(refreshText, GUINumbers::TimeLeftText(refreshTimeTextKey, last_update_time));
}

void GUIArenaTab::show_message(std::string_view text_key) {
    GameGUIBase::ShowMessage(text_key, false);
}

/// Its buttons lie where the one was that led here, and it stays in view while the scene fades.
bool GUIArenaTab::takes_orders() const {
    const bool is_second_click = engine::Clock::RealTime() - shown_at < GUIWindow::kDoubleClickTime;
    return IsShown() && !is_second_click && !is_fight_chosen && !GameState::IsLeavingScene();
}

void GUIArenaTab::on_fight_click(FightDifficulty difficulty) {
    if (!takes_orders()) return;
    if (ArenaManager::GetCurrentAttempts(difficulty) <= 0) return show_message("no_attempts");
    const Reward bet = ArenaManager::GetFightBet(difficulty);
    if (!ArenaManager::TryStartFight(difficulty)) return show_message("lack_of_resources");
    is_fight_chosen = true;
    difficulty == FightDifficulty::Warmup ? load_arena() : show_bet(bet);
}

void GUIArenaTab::show_bet(const Reward& bet) {
    GameGUIBase::ShowRewardMessage("arena.you_bet", "ok_button", bet, RewardMessageMode::InfoOnly);
    const auto fight_when_read = [this](WindowAction action) {
        if (action != WindowAction::Closed) return;
        reward_message_connection.DisconnectAll();
        load_arena();
    };
    GameGUIBase::EventRewardMessageWindowAction().Connect(reward_message_connection, fight_when_read);
}

void GUIArenaTab::load_arena() {
    GameFlow::LoadArena();
    if (Level::IsArena()) Hide();  // the fight begins in place
}

bool GUIArenaTab::is_refresh_free() {
    return ArenaManager::RefreshesDone() == 0 && GameAds::IsRewardedAdReady();
}

void GUIArenaTab::on_refresh_click() {
    if (!takes_orders()) return;
    if (is_refresh_free())
        return GameAds::ShowRewardedAd(GameAds::RewardedAdPlacement::ArenaAttemptsRefresh, refresh_for_film);
    refresh_confirmation.Await(GameGUIBase::EventSystemMessageWindowAction(), buy_refresh);
    GameGUIBase::ShowSystemMessageText(
        Localization::Format("refresh_arena_confirmation", {std::to_string(refresh_price().value)}));
}

void GUIArenaTab::buy_refresh() {
    if (!PlayerProfile::GamePlayer().PlayerInventory().TryBuy(refresh_price())) return;
    PlayerProfile::SaveGoldAndDiamonds(false);
    ArenaManager::Refresh();
    Metrics::SendCurrencyWastedEvent(refresh_price(), Metrics::CurrencyWasteTarget::ArenaRefresh);
}
