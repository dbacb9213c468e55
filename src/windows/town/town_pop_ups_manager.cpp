#include "windows/town/town_pop_ups_manager.h"

#include <deque>
#include <vector>

#include "engine/scene/clock.h"
#include "items/item_data.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"
#include "save/one_write.h"
#include "town/masteries/mastery_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/menu/invitations.h"
#include "windows/town/town_gui.h"

namespace TownPopUpsManager {
namespace {

struct PopUp {
    bool (*is_due)();
    void (*show)();
    bool comes_during_a_visit = false;  // the others are only looked for when the town loads
};

bool has_training_ended() {
    return MasteryManager::EndedTrainingMastery() != nullptr;
}

void pay_salary() {
    std::vector<CountedItemData> items;
    SalaryManager::GetSalary(items);
    if (!items.empty())
        TownGUI::ShowTownRewardWindow(BuildingType::Watchtower, "window.guild_salary.text", items);
}

void give_quest_reward() {
    const PlayerProfile::OneWrite whole_reward;
    const Quest::QuestReward reward = QuestManager::PopQuestReward();
    std::vector<CountedItemData> items;
    reward.GetReward(items);
    if (!items.empty()) TownGUI::ShowTownRewardWindow(reward.BuildingType(), reward.RewardTextKey(), items);
}

/// In the order in which they come.
constexpr PopUp kPopUps[] = {
    {SalaryManager::NeedGetSalary, pay_salary},
    {PlayerProfile::NeedFacebookReward, PlayerProfile::AddFacebookReward},
    {has_training_ended, GameGUIBase::ShowTrainingEndedMessage, true},
    {PlayerProfile::NeedShowFacebookPopUp, PlayerProfile::ShowFacebookPopUp},
    {PlayerProfile::NeedShowRateUsPopUp, PlayerProfile::ShowRateUsPopUp},
    {QuestManager::HasQuestRewards, give_quest_reward, true},
};

std::deque<const PopUp*> queue;
float show_timer = 0;  // seconds of game time until the first in the queue
bool is_in_town = false;
GameEvent::EventConnections load_connection;

void enqueue(const PopUp& pop_up) {
    queue.push_back(&pop_up);
    show_timer = GameVariables::Other.PopUpsStartShowDelay;
}

void on_scene_loaded(SceneLoadType scene) {
    is_in_town = scene == SceneLoadType::Town;
    if (!is_in_town) return queue.clear();
    for (const PopUp& pop_up : kPopUps)
        if (pop_up.is_due()) enqueue(pop_up);
}

bool is_town_quiet() {
    const GameGUIBase* const front = GameGUIBase::Instance();
    return is_in_town && !GameState::IsLeavingScene() && front && !front->IsSomeWindowShown() &&
           !TutorialManager::IsAnyTutorialInProgress();
}

void look_for_news() {
    for (const PopUp& pop_up : kPopUps)
        if (pop_up.comes_during_a_visit && pop_up.is_due()) return enqueue(pop_up);
}

void show_first() {
    const PopUp& pop_up = *queue.front();
    queue.pop_front();
    show_timer = GameVariables::Other.PopUpsBetweenShowDelay;
    if (pop_up.is_due()) pop_up.show();
}

}  // namespace

void Reset() {
    queue.clear();
    show_timer = 0;
    is_in_town = false;
    load_connection.DisconnectAll();
}

void Init() {
    load_connection.DisconnectAll();
    GameState::EventSceneLoaded().Connect(load_connection, on_scene_loaded);
}

void Update() {
    if (!is_town_quiet()) return;
    if (queue.empty()) return look_for_news();
    show_timer -= engine::Clock::Delta();
    if (show_timer < 0) show_first();
}

}  // namespace TownPopUpsManager
