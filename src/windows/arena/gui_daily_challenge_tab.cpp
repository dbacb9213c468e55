#include "windows/arena/gui_daily_challenge_tab.h"

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_lists.h"
#include "gui/widgets/gui_numbers.h"
#include "gui/widgets/gui_parts.h"
#include "save/one_write.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"
#include "town/quests/daily_challenge_manager.h"

void GUIDailyChallengeTab::Show() {
    GUIBuildingTab::Show();
    DailyChallengeManager::SetIsChallengeViewed(true);
    GUIParts::SetActive(mainChallengeTab, true);
    GUIParts::SetShown(infoButton, true);
    GUIParts::SetShown(rewardButton, true);
    show_tasks();
    show_time();
    if (infoTab) infoTab->Hide();
}

void GUIDailyChallengeTab::Hide() {
    if (!IsShown()) return;
    if (infoTab) infoTab->Hide();
    GUIParts::SetActive(mainChallengeTab, false);
    GUIBuildingTab::Hide();
}

void GUIDailyChallengeTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, infoButton, rewardButton);
}

void GUIDailyChallengeTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("timeText", timeText);
    fields("timeTextKey", timeTextKey);
    fields("infoButton", infoButton);
    fields("rewardButton", rewardButton);
    fields("mainChallengeTab", mainChallengeTab);
    fields("infoTab", infoTab);
    fields("tasksContainer", tasksContainer);
    fields("taskPrefab", taskPrefab);
    fields("rewardReadyDecor", rewardReadyDecor);
    fields("rewardGainedDecor", rewardGainedDecor);
}

void GUIDailyChallengeTab::Created() {
    GUIBuildingTab::Created();
    on_click(rewardButton, on_reward_click);
    DailyChallengeManager::EventChanged().Connect(connections, [this] { show_tasks(); });
    if (!infoTab) return;
    on_click(infoButton, [this] {
        set_page_shown(false);
        infoTab->Show();
    });
    infoTab->EventClose().Connect(connections, [this] { set_page_shown(true); });
}

void GUIDailyChallengeTab::Update() {
    const std::int64_t left = DailyChallengeManager::TimeBeforeRefresh();
    const bool is_new_day = left > last_update_time;
    if (is_new_day || GUINumbers::IsShownTimeOutOfDate(last_update_time, left)) show_time();
}

void GUIDailyChallengeTab::show_tasks() {
    using namespace DailyChallengeManager;
    GUIParts::FillContainer(tasksContainer, taskPrefab, tasks, static_cast<std::size_t>(NumDailyQuests()),
                            [](GUIQuestTask& line, std::size_t index) {
                                line.SetTask(GetQuest(static_cast<int>(index)).GetTask(0));
                            });
    GUIParts::SetActive(rewardReadyDecor, IsDone() && !IsRewardGained());
    GUIParts::SetActive(rewardGainedDecor, IsRewardGained());
}

void GUIDailyChallengeTab::show_time() {
    last_update_time = DailyChallengeManager::TimeBeforeRefresh();
    GUIParts::SetText(timeText, GUINumbers::TimeLeftText(timeTextKey, last_update_time));
}

void GUIDailyChallengeTab::set_page_shown(bool shown) {
    GUIParts::SetActive(mainChallengeTab, shown);
    setBackButtonActive(shown);
}

void GUIDailyChallengeTab::on_reward_click() {
    if (DailyChallengeManager::IsRewardGained())
        return GameGUIBase::ShowMessage("inn.daily_challenge.reward_gained", true);
    if (!DailyChallengeManager::IsDone())
        return GameGUIBase::ShowMessage("inn.daily_challenge.not_done", true);

    const PlayerProfile::OneWrite whole_deed;
    const Reward reward = DailyChallengeManager::GetReward();
    GameGUIBase::ShowRewardMessage(GUIParts::Translated("reward_message_take"), reward,
                                   RewardMessageMode::AddToInventory);
    Metrics::SendCurrencyEarnedEvent(reward, Metrics::CurrencyEarnSource::DailyChallenge);
    PlayerProfile::SaveDailyChallenge(false);
    PlayerProfile::SavePlayer(true);
}
