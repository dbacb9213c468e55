/*
 * Owns all quests, starts and clears them by name, passes scene loads on to the running ones and
 * saves their progress. It listens to each quest, and one that goes from running to done with a
 * reward is put into `quests_need_get_reward`, where it waits for `PopQuestReward`. `Reset` comes
 * first, then `Load` of the document, then `Load` of the save game, which can only fill quests
 * that exist.
 */
#include "town/quests/quest_manager.h"

#include <memory>
#include <optional>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/save/saved_values.h"
#include "core/texts/xml_extensions.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"

namespace QuestManager {
namespace {

using QuestIds = SavedList<std::int32_t, std::uint16_t>;

struct State {
    // Pointers to these are handed out freely; they hold until `Reset` destroys the quests.
    std::vector<std::unique_ptr<Quest>> quests;
    std::vector<Quest*> quests_need_get_reward;  // the oldest first
    GameEvent::EventConnections connections;
};
std::optional<State> state{std::in_place};

Quest* find(std::string_view name) {
    for (const auto& quest : state->quests)
        if (quest->Name() == name) return quest.get();
    return nullptr;
}

bool is_running(const Quest& quest) {
    return quest.QuestState() == TaskQuestState::Running;
}

void on_state_changed(Quest* quest, TaskQuestState old_state, TaskQuestState new_state) {
    // A quest that ends inside its own `Start` reports twice, first from `Running` to `Done`, then
    // from its old state to `Done`. Asking for `Running` lets only the first report add the
    // reward.
    if (old_state == TaskQuestState::Running && new_state == TaskQuestState::Done && quest->HasReward())
        state->quests_need_get_reward.push_back(quest);
}

/// Every scene reads the quests again, and would bring back one that was only cleared here.
void keep_cleared(const Quest& quest) {
    if (quest.QuestState() == TaskQuestState::None && !quest.DontSave()) PlayerProfile::SaveQuests(false);
}

/// A quest that ends here may start the next one, which belongs to this scene then.
void on_scene_loaded(SceneLoadType scene) {
    // Listed beforehand, so that a quest started during the loop isn't told of this scene. It
    // would take that for its second one and, with `one_scene`, be cleared at once.
    std::vector<Quest*> running;
    for (const auto& quest : state->quests)
        if (is_running(*quest)) running.push_back(quest.get());
    for (Quest* quest : running) {
        // Asked again, as an earlier quest in the list may have ended or cleared this one.
        if (is_running(*quest)) quest->OnSceneLoad(scene);
        keep_cleared(*quest);
    }
}

void load_quest(const XmlNode& element) {
    const std::string name = XmlExtensions::GetAttributeString(element, "name");
    if (name.empty()) throw AssetLoadException("QuestManager::Load: quest should have name attribute");
    auto quest = Quest::CreateQuest(name);
    try {
        quest->Load(name, element);
    } catch (AssetLoadException& error) {
        error.AddMessage("QuestManager::Load: can't load quest " + name);
        throw;
    }
    if (find(name)) throw AssetLoadException("QuestManager::Load: dublicate quest name = " + name);
    quest->EventStateChanged().Connect(on_state_changed);
    state->quests.push_back(std::move(quest));
}

// Returns false so that callers can log and give the result in one step.
bool fail(const std::string& what) {
    GameLog::Warning("QuestManager::Load: " + what);
    return false;
}

bool read_quest(BinaryUnit& unit) {
    std::uint16_t id = 0;
    unit.Stream().ReadInt16(id);
    Quest* const quest = GetQuest(id);
    if (!quest) return fail("there is no quest " + std::to_string(id));
    if (quest->Load(unit)) return true;
    // Some tasks may have been read already; without this the quest would go on with half of its
    // progress.
    quest->ClearState();
    return fail("can't read quest " + quest->Name());
}

bool read_rewards(DataStream& stream) {
    QuestIds ids;
    bool is_whole = SaveReader(stream)(ids) || fail("can't read the rewards");
    // Runs even after a failed read, so the ids that did arrive still count.
    for (const std::uint16_t id : ids) {
        if (Quest* const quest = GetQuest(id))
            state->quests_need_get_reward.push_back(quest);
        else
            is_whole = fail("there is no quest " + std::to_string(id) + " to reward");
    }
    return is_whole;
}

}  // namespace

void Reset() {
    state.emplace();
    // The connection lives in the state, so it can be made only after `emplace`, which also drops
    // the old one.
    GameState::EventSceneLoaded().Connect(state->connections, on_scene_loaded);
}

void Load(const XmlNode& root) {
    if (root.name != "QuestsInfo")
        throw AssetLoadException("QuestManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children)
        if (child.name == "Quest") load_quest(child);
}

Quest* GetQuest(std::string_view name) {
    Quest* const quest = find(name);
    if (!quest) GameLog::Error("QuestManager::get_quest: Can't find quest " + std::string(name));
    return quest;
}

// Unlike the search by name, a miss isn't logged here; the caller decides what it means.
Quest* GetQuest(std::uint16_t id) {
    for (const auto& quest : state->quests)
        if (quest->Id() == id) return quest.get();
    return nullptr;
}

// Adds to `result` without clearing it. `CanStart` looks at the conditions alone, so running
// quests are returned as well.
void GetQuests(QuestType type, QueryType query, std::vector<Quest*>& result) {
    for (const auto& quest : state->quests)
        if (quest->QuestType() == type && (query == QueryType::All || quest->CanStart()))
            result.push_back(quest.get());
}

TaskQuestState GetQuestState(std::string_view name) {
    const Quest* const quest = GetQuest(name);
    return quest ? quest->QuestState() : TaskQuestState::None;
}

bool CanQuestStart(std::string_view name) {
    const Quest* const quest = GetQuest(name);
    return quest && quest->CanStart();
}

Quest::StateEvent* GetEventQuestStateChanged(std::string_view name) {
    Quest* const quest = GetQuest(name);
    return quest ? &quest->EventStateChanged() : nullptr;
}

void StartQuest(Quest* quest, bool save) {
    if (!quest) return;
    // A running quest keeps its progress and is only shown again; a finished one starts over.
    if (is_running(*quest)) return quest->Show();
    quest->Start();
    quest->Show();
    // Callers that start several quests pass false and save once themselves, as the daily
    // challenge does.
    if (save && !quest->DontSave()) PlayerProfile::SaveQuests(true);
}

void StartQuest(std::string_view name, bool save) {
    StartQuest(GetQuest(name), save);
}

void StartAndAwait(std::string_view name, GameEvent::EventConnections& connections,
                   std::function<void()> on_done) {
    // Connected before the start, since a quest can be done inside it and `on_done` would miss
    // that. With an unknown name nothing is connected or started.
    if (auto* const event = GetEventQuestStateChanged(name))
        event->Connect(connections, [on_done](Quest*, TaskQuestState, TaskQuestState now) {
            if (now == TaskQuestState::Done) on_done();
        });
    StartQuest(name, true);
}

void DoneQuest(std::string_view name, int task_index) {
    Quest* const quest = GetQuest(name);
    // An index outside the tasks throws `std::out_of_range`, from `Quest::GetTask`.
    if (quest) task_index == kAllTasks ? quest->Done() : quest->DoneTask(task_index);
}

void ClearQuestState(std::string_view name) {
    Quest* const quest = GetQuest(name);
    if (!quest) return;
    // Both questions come before `ClearState`, which wipes the running state. The debt goes too,
    // or the player would still be paid for a quest that counts as never started.
    const bool owes_reward = std::erase(state->quests_need_get_reward, quest) > 0;
    const bool is_saved = is_running(*quest) || owes_reward;
    quest->ClearState();
    if (is_saved) keep_cleared(*quest);
}

void ClearQuests() {
    state->quests_need_get_reward.clear();
    // Listeners run for each quest, but a change to `None` never adds a reward, so the list stays
    // empty.
    for (const auto& quest : state->quests) quest->ClearState();
}

bool HasQuestRewards() {
    return !state->quests_need_get_reward.empty();
}

Quest::QuestReward PopQuestReward() {
    if (!HasQuestRewards()) return {};
    // The newest goes first: from a, b, c the first call gives c. The quest itself stays done, and
    // the caller gets a copy of its reward.
    const Quest* const quest = state->quests_need_get_reward.back();
    state->quests_need_get_reward.pop_back();
    PlayerProfile::SaveQuests(false);
    return quest->Reward();
}

void Save(BinaryUnit& unit) {
    for (const auto& quest : state->quests) {
        // `ForceSave` wins over everything, even `DontSave`. Other quests are written only while
        // running, so a finished one is absent from the file, except for its id among the rewards
        // if one is still owed.
        if (!quest->ForceSave() && (!is_running(*quest) || quest->DontSave())) continue;
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::Quest);
        child.Stream().WriteInt16(quest->Id());
        quest->Save(child);
    }
    if (!HasQuestRewards()) return;
    QuestIds to_reward;
    for (const Quest* quest : state->quests_need_get_reward) to_reward.push_back(quest->Id());
    SaveWriter(unit.CreateChildUnit(BinaryUnitType::QuestRewards).Stream())(to_reward);
}

bool Load(BinaryUnit& unit) {
    // The block brings its own list; keeping the old one would pay rewards twice. Quests that have
    // no child here keep the state they are in.
    state->quests_need_get_reward.clear();
    bool is_whole = true;
    for (int i = 0; i < unit.NumChildren(); ++i) {
        BinaryUnit& child = unit.GetChild(i);
        child.Stream().Seek(0);
        if (child.Type() == BinaryUnitType::Quest)
            is_whole &= read_quest(child);
        else if (child.Type() == BinaryUnitType::QuestRewards)
            is_whole &= read_rewards(child.Stream());
        else
            is_whole = fail("there is something else among the quests");
    }
    return is_whole;
}

}  // namespace QuestManager
