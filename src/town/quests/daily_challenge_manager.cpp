/*
 * Keeps the current set of daily quests, replaces it when its time is over, and works out the
 * reward. `update_quests` clears the old quests, picks and starts new ones and listens to them;
 * each change of state then recomputes `is_done` and runs `event_changed`. The quests belong to
 * `QuestManager`, and only their ids are saved here, so its block must be read before `LoadData`
 * asks for their states. `Reset` has to come before anything else, as it creates the shared state.
 */
#include "town/quests/daily_challenge_manager.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"
#include "items/items_manager.h"
#include "save/refill_grid.h"
#include "save/save_blocks.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/quests/quest_manager.h"

namespace DailyChallengeManager {
namespace {

struct State {
    // From the document.
    std::int32_t random_quest_count = 3;
    std::uint64_t gold_base = 300;
    std::uint64_t player_level_gold_multiplier = 25;
    std::uint64_t diamonds_count = 10;
    std::vector<ItemQuery> reward_queries;

    std::vector<Quest*> daily_quests;
    std::int64_t next_update_time = engine::Clock::UtcNow();
    // Taken when the quests are chosen, so that the gold doesn't grow with levels gained during
    // the challenge.
    std::uint64_t start_challenge_player_level = 1;
    bool is_challenge_viewed = false;
    bool is_reward_gained = false;
    bool is_done = false;
    // Until `LoadData` sets this, `Update` does nothing and can't replace a challenge that is
    // still to be read.
    bool is_loaded = false;

    GameEvent::EventInvoker<> event_changed;
    GameEvent::EventConnections quest_connections;
};
std::optional<State> state;

using QuestIds = SavedList<std::uint8_t, std::uint16_t>;

// Both the writer and the reader come through here, which keeps the order of the values the same.
// The date and the quests are passed apart because they are saved in another form, packed and as
// ids.
bool list_values(const auto& save, State& s, std::int64_t& packed_update_time, QuestIds& quests) {
    return save(packed_update_time, s.start_challenge_player_level, s.is_challenge_viewed, s.is_reward_gained,
                quests);
}

// Runs on every change of a watched quest, not only when one is done. With no quests at all
// `all_of` gives true.
void on_quest_state_changed() {
    state->is_done = std::ranges::all_of(
        state->daily_quests, [](const Quest* quest) { return quest->QuestState() == TaskQuestState::Done; });
    state->event_changed.Run();
}

void watch(Quest& quest) {
    quest.EventStateChanged().Connect(state->quest_connections, on_quest_state_changed);
}

/// Two of them never share a tag.
std::vector<Quest*> pick_random_quests() {
    std::vector<Quest*> candidates, picked;
    QuestManager::GetQuests(QuestType::DailyRandom, QuestManager::QueryType::CanStart, candidates);
    // Each round takes one candidate away, so the loop ends even when too few fit, and the result
    // may be shorter than the count. With a quest of tags 1 picked, one of tags 3 is dropped (3 &
    // 1 = 1) and one of tags 2 stays (2 & 1 = 0). Quests without tags never clash.
    while (std::ssize(picked) < state->random_quest_count && !candidates.empty()) {
        const auto place =
            candidates.begin() +
            GameRandom::Rand(0, static_cast<std::int32_t>(candidates.size()), GameRandom::Main);
        Quest* const quest = *place;
        candidates.erase(place);
        if (std::ranges::none_of(picked, [=](const Quest* other) { return other->Tags() & quest->Tags(); }))
            picked.push_back(quest);
    }
    return picked;
}

void update_quests() {
    // First of all, since `ClearState` below runs the event of each old quest, which would
    // recompute `is_done` halfway through the change.
    state->quest_connections.DisconnectAll();
    state->next_update_time = RefillGrid::NextPoint(kTicksPerDay);
    state->is_challenge_viewed = state->is_reward_gained = state->is_done = false;
    state->start_challenge_player_level = PlayerProfile::GamePlayer().PlayerStats().Level();

    auto& quests = state->daily_quests;
    for (Quest* quest : quests) quest->ClearState();
    quests.clear();
    QuestManager::GetQuests(QuestType::DailyRequired, QuestManager::QueryType::CanStart, quests);
    const std::vector<Quest*> random_quests = pick_random_quests();
    quests.insert(quests.end(), random_quests.begin(), random_quests.end());
    for (Quest* quest : quests) {
        // After the clearing, which resets this flag. Without it a quest would drop out of the
        // save game as soon as it is done.
        quest->SetForceSave(true);
        QuestManager::StartQuest(quest, false);
        // Connected only after the start, so that listeners hear of the new set once, through the
        // event below.
        watch(*quest);
    }

    state->event_changed.Run();
    // Both blocks are needed: the challenge holds the ids, the quests hold the progress of their
    // tasks.
    PlayerProfile::SaveQuests(false);
    PlayerProfile::SaveDailyChallenge(true);
}

}  // namespace

void Reset() {
    state.emplace();
}

void Load(const XmlNode& root) {
    if (root.name != "DailyChallenge")
        throw AssetLoadException("DailyChallengeManager::Load: invalid tag name");
    for (const XmlNode& child : root.children) {
        if (child.name == "RandomQuests") {
            state->random_quest_count =
                XmlExtensions::GetAttributeInt(child, "count", state->random_quest_count);
        } else if (child.name == "Gold") {
            state->gold_base = XmlExtensions::GetAttributeUlong(child, "baseCount");
            state->player_level_gold_multiplier =
                XmlExtensions::GetAttributeUlong(child, "playerLevelMultiplier");
        } else if (child.name == "Diamonds") {
            state->diamonds_count = XmlExtensions::GetAttributeUlong(child, "count");
        } else if (child.name == "Query") {
            ItemQuery query;
            query.Load(child);
            if (query.IsValid())
                state->reward_queries.push_back(query);
            else
                GameLog::Warning("DailyChallengeManager::Load: invalid reward query");
        }
    }
}

void Update() {
    if (state->is_loaded && RefillGrid::IsDue(state->next_update_time, kTicksPerDay)) update_quests();
}

int NumDailyQuests() {
    return static_cast<int>(state->daily_quests.size());
}
Quest& GetQuest(int index) {
    // The index isn't checked; it must be from 0 to `NumDailyQuests()` - 1.
    return *state->daily_quests[static_cast<std::size_t>(index)];
}
std::int64_t TimeBeforeRefresh() {
    return state->next_update_time - engine::Clock::UtcNow();
}

bool IsChallengeViewed() {
    return state->is_challenge_viewed;
}

void SetIsChallengeViewed(bool viewed) {
    if (state->is_challenge_viewed == viewed) return;
    state->is_challenge_viewed = viewed;
    state->event_changed.Run();
    PlayerProfile::SaveDailyChallenge(true);
}

bool IsDone() {
    return state->is_done;
}
bool IsRewardGained() {
    return state->is_reward_gained;
}

Reward GetReward() {
    // With the defaults and a start at level 10 that is 300 + 25 * 10 = 550 gold and 10 diamonds.
    Reward reward{
        .Gold = state->gold_base + state->player_level_gold_multiplier * state->start_challenge_player_level,
        .Diamonds = state->diamonds_count};
    const auto add = [&](const ItemInfo* item) {
        if (item) reward.Items.push_back(item->Id());
    };
    // One item at most for each query; a query that finds none adds nothing. The items are drawn
    // in this call, so another call may give others.
    for (const ItemQuery& query : state->reward_queries) add(ItemsManager::GetRandomInfo(query));
    if (SeasonsAndHolidaysManager::CurrentHolidayEvent() == HolidayEventType::Christmas)
        add(ItemsManager::GetFirstInfo(ItemType::Key, ItemSubType::Christmas, 0));

    state->is_reward_gained = true;
    state->event_changed.Run();
    return reward;
}

GameEvent::Event<>& EventChanged() {
    return state->event_changed;
}

void SaveData(BinaryUnit& unit) {
    std::int64_t date = PackDate(state->next_update_time);
    QuestIds ids;
    for (const Quest* quest : state->daily_quests) ids.push_back(quest->Id());
    list_values(SaveWriter(unit.Stream()), *state, date, ids);
}

bool LoadData(BinaryUnit& unit) {
    state->is_loaded = true;
    unit.Stream().Seek(0);
    std::int64_t date = 0;
    QuestIds ids;
    const bool is_whole = list_values(SaveReader(unit.Stream()), *state, date, ids);
    state->next_update_time = UnpackDate(date);
    // Holds until a quest turns up that is still running. Those already done need no watching.
    state->is_done = true;
    for (const std::uint16_t id : ids) {
        Quest* const quest = QuestManager::GetQuest(id);
        if (!quest) return false;
        // The flag itself isn't saved, so it is set again for the quests that are done as well.
        quest->SetForceSave(true);
        state->daily_quests.push_back(quest);
        if (quest->QuestState() == TaskQuestState::Running) {
            watch(*quest);
            state->is_done = false;
        }
    }
    // The day ended while the game was closed. After a failed read the date can't be relied on, so
    // that case is left to the caller.
    if (is_whole && state->next_update_time < engine::Clock::UtcNow()) update_quests();
    return is_whole;
}

void ClearData() {
    update_quests();
}

}  // namespace DailyChallengeManager
