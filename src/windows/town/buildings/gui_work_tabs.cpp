#include "windows/town/buildings/gui_work_tabs.h"

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "levels/map/level_data.h"
#include "levels/map/levels_manager.h"
#include "rules/balance/difficulty_manager.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/quests/quest_manager.h"

namespace {

constexpr std::int32_t kFirstMissionGold = 550, kSecondMissionGold = 1200;

/// Null when the keeper has none.
Quest* holiday_quest_of(BuildingType building) {
    const auto* const work = SeasonsAndHolidaysManager::GetHolidayWork(building);
    return work ? QuestManager::GetQuest(work->QuestName) : nullptr;
}

bool is_on_offer(const Quest* quest) {
    return quest && SeasonsAndHolidaysManager::NeedStartQuest(quest->Name());
}

}  // namespace

void GUIWorkTab::Show() {
    if (IsShown()) return;
    GUIBuildingTab::Show();
    const Quest* const quest = holiday_quest_of(building);
    const bool is_offered = is_on_offer(quest);
    GUIParts::SetShown(agreeButton, is_offered);
    GUIParts::SetShown(okButton, !is_offered);
    if (is_offered)
        GUIParts::SetText(text, quest->Info());
    else if (quest && quest->QuestState() == TaskQuestState::Running)
        GUIParts::SetText(text, quest->ProgressInfo());
}

void GUIWorkTab::Hide() {
    if (!IsShown()) return;
    GUIBuildingTab::Hide();
    GUIParts::SetShown(agreeButton, false);
}

void GUIWorkTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, agreeButton);
}

bool GUIWorkTab::IsOfUse() const {
    return holiday_quest_of(building) != nullptr;
}

void GUIWorkTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("building", building);
    fields("agreeButton", agreeButton);
}

void GUIWorkTab::Created() {
    GUIBuildingTab::Created();
    on_click(agreeButton, [this] { agree(); });
}

void GUIWorkTab::agree() {
    if (Quest* const quest = holiday_quest_of(building); is_on_offer(quest))
        QuestManager::StartQuest(quest, true);
    Hide();
}

void GUITownWarriorsMission::Show(std::string_view title_key, std::int32_t gold) {
    gold_reward = gold;
    GUIParts::SetTextKey(title, title_key);
    GUIParts::SetText(rewardText, GUIParts::Translated(rewardKey) + ":");
    GUIParts::SetText(rewardCountText, std::to_string(gold));
    const LevelData* const level = LevelsManager::GetLevel(loadLevel);
    if (!level) return;
    GUIParts::SetSprite(icon, level->Info().Icon());
    GUIParts::SetText(recommendedLevelText, std::to_string(level->RecommendedLevel()));
}

void GUITownWarriorsMission::OnClick() {
    LevelData* const level = LevelsManager::GetLevel(loadLevel);
    if (!level || GameState::IsLeavingScene()) return;
    level->SetReward({.Gold = static_cast<std::uint64_t>(gold_reward)});
    GameFlow::LoadLevel(level);
}

bool GUITownWarriorsMission::IsForHero() const {
    const LevelData* const level = LevelsManager::GetLevel(loadLevel);
    if (!level) return false;
    const LevelDifficulty difficulty =
        DifficultyManager::GetDifficultyParameters(PlayerProfile::GamePlayer().PlayerStats().Level(),
                                                   level->RecommendedLevel())
            .Difficulty;
    return difficulty == LevelDifficulty::Normal || difficulty == LevelDifficulty::Hard;
}

void GUITownWarriorsMission::Describe(engine::Fields& fields) {
    fields("loadLevel", loadLevel);
    fields("title", title);
    fields("icon", icon);
    fields("recommendedLevelText", recommendedLevelText);
    fields("rewardText", rewardText);
    fields("rewardCountText", rewardCountText);
    fields("rewardKey", rewardKey);
}

void GUITownWarriorsMission::Created() {
    if (auto* button = Object().Find<engine::Button>())
        button->Clicked().Connect(connections, [this] { OnClick(); });
}

void GUIWarriorsWorkTab::Show() {
    if (IsShown()) return;
    GUIBuildingTab::Show();
    if (mission1) mission1->Show("tower_work_mission_1", kFirstMissionGold);
    if (mission2) mission2->Show("tower_work_mission_2", kSecondMissionGold);
}

void GUIWarriorsWorkTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("mission1", mission1);
    fields("mission2", mission2);
}
