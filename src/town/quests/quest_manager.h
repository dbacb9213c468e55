#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "town/quests/quest.h"

/// All quests, those that run among them.
/// Placeholder: it knows only the quests that somebody adds; one that isn't running can start.
namespace QuestManager {

enum class QueryType : std::int32_t { All, CanStart };

void Reset();
Quest& AddQuest(std::uint16_t id, QuestType type);

/// Null when no quest has this id.
Quest* GetQuest(std::uint16_t id);
/// Placeholder: quests have no names yet.
inline Quest* GetQuest(std::string_view /*name*/) {
    return nullptr;
}
/// Appends those of one type in their order.
void GetQuests(QuestType type, QueryType query, std::vector<Quest*>& result);

/// One that runs already goes on. Null is ignored.
void StartQuest(Quest* quest, bool save);
/// For a new game.
void ClearQuests();

}  // namespace QuestManager
