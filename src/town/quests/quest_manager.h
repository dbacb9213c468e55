#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

#include "town/quests/quest.h"

/// All quests of the document "QuestsInfo", and the rewards that wait in the town for those that are done.
/// A name that no quest has is logged, and nothing happens.
namespace QuestManager {

enum class QueryType : std::int32_t { All, CanStart };
inline constexpr int kAllTasks = -1;

/// From here on quests hear of each scene, before the lessons that start them do.
void Reset();
/// Throws an AssetLoadException.
void Load(const XmlNode& root);

Quest* GetQuest(std::string_view name);
/// Null when no quest has this id.
Quest* GetQuest(std::uint16_t id);
/// Appends those of one type in their order.
void GetQuests(QuestType type, QueryType query, std::vector<Quest*>& result);
TaskQuestState GetQuestState(std::string_view name);
bool CanQuestStart(std::string_view name);
Quest::StateEvent* GetEventQuestStateChanged(std::string_view name);

/// One that runs already is only shown again. Null is ignored.
void StartQuest(Quest* quest, bool save);
void StartQuest(std::string_view name, bool save);
/// For a lesson that waits for it, as long as the connections last. It saves, and may be done at once.
void StartAndAwait(std::string_view name, GameEvent::EventConnections& connections,
                   std::function<void()> on_done);
void DoneQuest(std::string_view name, int task_index = kAllTasks);
/// Its reward is forfeit too, if nobody has handed it over yet.
void ClearQuestState(std::string_view name);
/// For a new game.
void ClearQuests();

bool HasQuestRewards();
/// That of the quest that was done last; an empty one when none waits.
Quest::QuestReward PopQuestReward();

void Save(BinaryUnit& unit);
/// False when something could not be read; that costs only itself.
bool Load(BinaryUnit& unit);

}  // namespace QuestManager
