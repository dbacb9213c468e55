/*
 * Carries a quest from its XML element through start, scenes and save game to its end. `Start`
 * starts the tasks, each task reports back to `on_task_done`, and the last one turns the quest to
 * `Done` and runs `event_state_changed`. What a derived kind sets up is bracketed by `set_up_once`
 * and `tear_down`, so each `onStop` answers one `setUp`. Tasks may finish inside any call made to
 * them, which is why `state` is looked at again after such calls.
 */
#include "town/quests/quest.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/localization.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/values.h"
#include "gui/front/game_gui_base.h"
#include "levels/level.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

using XmlExtensions::GetAttributeBool;
using XmlExtensions::GetAttributeString;

void Quest::QuestReward::Load(const XmlNode& element) {
    reward = {};
    reward.Load(element);
    building_type = GetBuildingType(GetAttributeString(element, "building"));
    reward_text_key = GetAttributeString(element, "text");
}

void Quest::QuestReward::GetReward(std::vector<CountedItemData>& items) const {
    if (IsEmpty()) return;
    reward.GetAllItems({0, std::numeric_limits<std::uint64_t>::max()}, items);
    // Hands over everything in the list, so the caller should pass an empty one.
    for (const auto& [item, count] : items) {
        PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(item, count);
        Metrics::SendCurrencyEarnedEvent(*item, count, Metrics::CurrencyEarnSource::Quest);
    }
    if (!items.empty()) PlayerProfile::SaveBuy(true);
}

void Quest::Load(std::string_view quest_name, const XmlNode& element) {
    name = quest_name;
    id = XmlExtensions::GetAttributeUShort(element, "id");
    if (id == 0) throw AssetLoadException("Quest::Load: quest " + name + " should have id");
    show_in_gui = GetAttributeBool(element, "show", true);
    title_key = GetAttributeString(element, "title");
    info_key = GetAttributeString(element, "info");
    progress_info_key = GetAttributeString(element, "progress_info");
    dont_save = GetAttributeBool(element, "dont_save");
    one_scene = GetAttributeBool(element, "one_scene", true);
    quest_type =
        Words::ParseAnyCase<::QuestType>(GetAttributeString(element, "type")).value_or(::QuestType::Common);
    const std::string tag_list = GetAttributeString(element, "tags");
    // Words that are no tag are skipped. `FindItem` and `Arena` together give 1 | 2 = 3.
    for (const std::string_view word : engine::SplitList(tag_list))
        if (const auto tag = Words::Parse<QuestTag>(word)) tags |= static_cast<std::int32_t>(*tag);
    for (const XmlNode& child : element.children) load_child(child);
}

void Quest::load_child(const XmlNode& child) {
    if (child.name == "Reward") reward.Load(child);
    if (child.name == "Condition") {
        auto condition = QuestCondition::Create(GetAttributeString(child, "type"));
        // An unknown type gives null and is left out; the quest is then offered without regard to
        // it.
        if (condition) conditions.emplace_back(std::move(condition))->Load(child);
    }
    if (child.name != "Task") return;
    try {
        TaskBase& task = *tasks.emplace_back(TaskBase::CreateTask(GetAttributeString(child, "type")));
        task.Load(child);
        // Holds `this`, so a quest must stay at its address once loaded.
        task.EventDone().Connect([this] { on_task_done(); });
    } catch (AssetLoadException& error) {
        error.AddMessage("Quest::Load: can't load task");
        throw;
    }
}

std::string Quest::Title() const {
    return Localization::Translated(title_key);
}
std::string Quest::Info() const {
    return Localization::Translated(info_key);
}
std::string Quest::ProgressInfo() const {
    return Localization::Translated(progress_info_key);
}

bool Quest::CanStart() const {
    // True for a quest without conditions. Its state plays no part: a running or finished quest
    // can pass too.
    return std::ranges::all_of(conditions, &QuestCondition::IsTrue);
}

void Quest::Start() {
    // From an earlier time they would all count as done as soon as the first one is.
    for (const auto& task : tasks) task->ClearState();
    // Set before the tasks start, because `on_task_done` ignores a task that finishes while the
    // quest isn't running.
    const TaskQuestState old_state = std::exchange(state, TaskQuestState::Running);
    for (const auto& task : tasks) task->StartTask();
    is_inited = state == TaskQuestState::Running;
    event_state_changed.Run(this, old_state, state);
    // A task or a listener may have ended the quest by now; setting it up then would leave nobody
    // to take it back.
    if (state == TaskQuestState::Running) set_up_once();
}

void Quest::Done() {
    for (int i = 0; i < NumTasks(); ++i) DoneTask(i);
}

void Quest::DoneTask(int index) {
    if (GetTask(index).TaskState() != TaskQuestState::Done) GetTask(index).Done();
}

void Quest::ClearState() {
    for (const auto& task : tasks) task->ClearState();
    tear_down();
    is_inited = force_save = false;
    // The state is already `None` when the listeners run. They are called even if it was `None`
    // before.
    event_state_changed.Run(this, std::exchange(state, TaskQuestState::None), TaskQuestState::None);
}

void Quest::OnSceneLoad(SceneLoadType scene) {
    // A quest started in a scene is cleared by the next load. One read from the save game has
    // `is_inited` false, so it lives through the first load and is cleared by the second.
    if (is_inited && one_scene) return ClearState();
    is_inited = true;
    for (const auto& task : tasks) task->OnSceneLoad(scene);
    if (state != TaskQuestState::Running) return;
    Show();
    // Elsewhere a kind that needs the town stays without its setup until a town scene loads.
    if (!needsTown() || scene == SceneLoadType::Town) set_up_once();
}

void Quest::Show() {
    if (show_in_gui && state == TaskQuestState::Running) GameGUIBase::ShowQuestWindow(*this);
}

void Quest::Save(BinaryUnit& unit) const {
    for (const auto& task : tasks) task->Save(unit);
}

bool Quest::Load(BinaryUnit& unit) {
    // The state isn't in the file but follows from the tasks: one running task makes the quest
    // running. After false the tasks are only partly read, and the caller has to clear the quest.
    state = TaskQuestState::Done;
    for (const auto& task : tasks) {
        if (!task->Load(unit)) return false;
        if (task->TaskState() == TaskQuestState::Running) state = TaskQuestState::Running;
    }
    return true;
}

void Quest::on_task_done() {
    if (state != TaskQuestState::Running) return;
    const auto is_done = [](const auto& task) { return task->TaskState() == TaskQuestState::Done; };
    if (std::ranges::all_of(tasks, is_done)) {
        state = TaskQuestState::Done;
        tear_down();
        event_state_changed.Run(this, TaskQuestState::Running, TaskQuestState::Done);
    }
    // Saving comes after the event, in which `QuestManager` notes the reward owed, so the note is
    // saved too. It is also reached when only one of several tasks is done.
    if (dont_save) return;
    PlayerProfile::SaveQuests(false);
    if (Level::IsTown()) PlayerProfile::SavePlayer(true);
}

void Quest::set_up_once() {
    if (!std::exchange(is_set_up, true)) setUp();
}

void Quest::tear_down() {
    if (std::exchange(is_set_up, false)) onStop();
}
