#include "town/quests/quest_manager.h"

#include <deque>

namespace QuestManager {
namespace {

std::deque<Quest> quests;

}  // namespace

void Reset() {
    quests.clear();
}

Quest& AddQuest(std::uint16_t id, QuestType type) {
    Quest& quest = quests.emplace_back();
    quest.id = id;
    quest.quest_type = type;
    return quest;
}

Quest* GetQuest(std::uint16_t id) {
    for (Quest& quest : quests)
        if (quest.id == id) return &quest;
    return nullptr;
}

void GetQuests(QuestType type, QueryType query, std::vector<Quest*>& result) {
    for (Quest& quest : quests) {
        const bool can_start = quest.QuestState() != TaskQuestState::Running;
        if (quest.quest_type == type && (query == QueryType::All || can_start)) result.push_back(&quest);
    }
}

void StartQuest(Quest* quest, bool) {
    if (quest && quest->QuestState() != TaskQuestState::Running) quest->Start();
}

void ClearQuests() {
    for (Quest& quest : quests) quest.ClearState();
}

}  // namespace QuestManager
