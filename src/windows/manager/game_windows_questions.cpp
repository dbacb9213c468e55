#include "characters/game_player.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "rules/balance/game_variables.h"
#include "rules/game_flow.h"
#include "save/global_statistics.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"
#include "town/masteries/mastery_manager.h"
#include "windows/manager/game_windows_manager.h"

namespace {

/// False when he hasn't that many, and is told so.
bool pay_diamonds(std::uint64_t count, Metrics::CurrencyWasteTarget target) {
    const Price price{count, CurrencyType::Diamond};
    if (!PlayerProfile::GamePlayer().PlayerInventory().TryBuy(price)) return false;
    Metrics::SendCurrencyWastedEvent(price, target);
    return true;
}

}  // namespace

void GameWindowsManager::ask(std::string_view text_key, GUIWindow* parent, std::function<void()> on_yes,
                             std::function<void()> otherwise) {
    question.Await(systemMessage->EventWindowAction(), std::move(on_yes), std::move(otherwise));
    systemMessage->SetText(GUIParts::Translated(text_key));
    open(systemMessage, parent);
}

void GameWindowsManager::on_menu_action(WindowAction action) {
    switch (action) {
        case WindowAction::Retry:
            return ask("leave_dungeon_confirmation", menuWindow, [] {
                LevelsStatistics::OnRetry();
                GameFlow::ClearLevelProgress(true);
                GameFlow::LoadCurrentLevel();
            });
        case WindowAction::ToMenu:
            return Level::IsTown() || Level::IsArena() ? GameFlow::LoadMainMenu()
                                                       : ask_to_leave(GameFlow::LoadMainMenu);
        case WindowAction::ToTown:
            return Level::IsArena() ? GameFlow::LoadTown() : ask_to_leave(GameFlow::LoadTown);
        case WindowAction::Settings:
            return ShowSettingsWindow();
        default:
            return;
    }
}

void GameWindowsManager::ask_to_leave(void (*load_next_scene)()) {
    ask("leave_dungeon_confirmation", menuWindow, [load_next_scene] {
        LevelsStatistics::OnLeaveFromMenu();
        GlobalStatistics::OnLevelLeave();
        GameFlow::ClearLevelProgress(true);
        load_next_scene();
    });
}

void GameWindowsManager::ShowContinueLevelConfirmation() {
    ask("continue_level_confirmation", nullptr, GameFlow::LoadSavedLevel,
        [] { GameFlow::ClearLevelProgress(true); });
    systemMessage->PreferYes();
    systemMessage->AwaitAnswer();
}

void GameWindowsManager::ShowBackToTownConfirmation() {
    ask("back_to_town_confirmation", nullptr, [] {
        LevelsStatistics::OnLeaveFromStartDoor();
        GlobalStatistics::OnLevelLeave();
        PlayerProfile::SaveStatistics(true);
        Metrics::SendEvent(Metrics::MetricEvent::LevelLeave);
        PlayerProfile::GamePlayer().PlayerInventory().ClearLevelItems();
        GameGUIBase::ShowLevelLootWindow();
    });
}

void GameWindowsManager::ShowEndLevelConfirmation() {
    ask("dungeon.confirmation.end_level", nullptr, [] {
        if (Level* level = Level::Instance()) level->OnLevelEnd();
    });
    systemMessage->PreferYes();
}

void GameWindowsManager::reset_stats() {
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    stats.CalculateAvailableStatsPointsAfterReset();
    if (stats.SpentPoints() == 0) return;
    if (pay_diamonds(stats.CalculateStatsResetPrice(), Metrics::CurrencyWasteTarget::StatsReset))
        stats.ResetStats();
}

void GameWindowsManager::offer_skill_points_reset() {
    if (PlayerProfile::GamePlayer().PlayerInventory().Diamonds() <
        GameVariables::Other.SkillsResetDiamondsCount)
        return ShowMessage("lack_of_resources", false);
    open(skillPointsResetWindow, skillsWindow->MasteryType(), skillPointsWindow.Get());
}

void GameWindowsManager::reset_skill_points() {
    skillPointsWindow->HideIfOpen();
    MasteryData* mastery = MasteryManager::GetMasteryData(skillsWindow->MasteryType());
    if (!mastery || mastery->SkillPoints() == 0) return;
    if (!pay_diamonds(GameVariables::Other.SkillsResetDiamondsCount,
                      Metrics::CurrencyWasteTarget::MasteryReset))
        return;
    PlayerProfile::GamePlayer().PlayerStats().IncSkillPoints(mastery->SkillPoints());
    mastery->ResetSkillPoints();
    PlayerProfile::SavePlayer(true);
}
