#include "town/quests/tasks/task_base.h"

#include <algorithm>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/localization.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/values.h"
#include "gui/front/game_gui_base.h"
#include "gui/hud/attention_mark_base.h"
#include "levels/map/levels_manager.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

namespace {

bool is_among(SceneLoadType scene, TaskBase::Scenes scenes) {
    switch (scenes) {
        case TaskBase::Scenes::Town:
            return scene == SceneLoadType::Town;
        case TaskBase::Scenes::NotTown:
            return scene != SceneLoadType::Town;
        case TaskBase::Scenes::Dungeon:
            return scene == SceneLoadType::NewDungeon || scene == SceneLoadType::SavedDungeon;
        default:
            return true;
    }
}

}  // namespace

void TaskBase::Load(const XmlNode& element) {
    title_key = XmlExtensions::GetAttributeString(element, "title");
    try {
        if (const XmlNode* const found = XmlExtensions::Find(element, "Reward")) reward.Load(*found);
    } catch (AssetLoadException& error) {
        error.AddMessage("TaskBase:Load: can't load reward");
        throw;
    }
}

std::string TaskBase::Title() const {
    return Localization::Translated(title_key);
}

void TaskBase::StartTask() {
    state = TaskQuestState::Running;
    listen();
}

void TaskBase::Done() {
    set_state(TaskQuestState::Done);
    if (!reward.IsEmpty()) {
        GameGUIBase::ShowRewardMessage(Localization::Translated("task_done") + " " + Title(), reward,
                                       RewardMessageMode::AddToInventory);
        PlayerProfile::GamePlayer().PlayerStats().AddExperience(reward.Exp);  // no inventory keeps that
        Metrics::SendCurrencyEarnedEvent(reward, Metrics::CurrencyEarnSource::Quest);
    }
    event_done.Run();
}

void TaskBase::Fail() {
    set_state(TaskQuestState::Fail);
    event_done.Run();
}

void TaskBase::ClearState() {
    set_state(TaskQuestState::None);
}

void TaskBase::OnSceneLoad(SceneLoadType scene) {
    if (!is_restored) return;
    onSceneLoad(scene);
    if (state == TaskQuestState::Running && !is_inited && is_among(scene, scenes)) listen();
}

void TaskBase::Save(BinaryUnit& unit) const {
    unit.Stream().WriteInt16(static_cast<std::int16_t>(state));
}

bool TaskBase::Load(BinaryUnit& unit) {
    std::int16_t saved;
    if (!unit.Stream().ReadInt16(saved)) return false;
    set_state(static_cast<TaskQuestState>(saved));
    is_restored = state == TaskQuestState::Running;
    return true;
}

void TaskBase::listen() {
    connections.DisconnectAll();
    const bool listens = init();  // which may end the task
    is_inited = listens && state == TaskQuestState::Running;
}

void TaskBase::set_state(TaskQuestState new_state) {
    const bool was_running = state == TaskQuestState::Running;
    state = new_state;
    if (!was_running || new_state == TaskQuestState::Running) return;
    connections.DisconnectAll();
    is_inited = is_restored = false;
    onStop();
}

void MarkedTaskBase::Load(const XmlNode& element) {
    TaskBase::Load(element);
    const std::string keys = XmlExtensions::GetAttributeString(element, "marks");
    for (const std::string_view key : engine::SplitList(keys))
        if (!key.empty()) mark_keys.emplace_back(key);
    const std::string points = XmlExtensions::GetAttributeString(element, "map_level_marks");
    for (const std::string_view point : engine::SplitList(points))
        if (const auto id = NumberForms::ParseInteger<std::uint16_t>(point)) map_level_marks.push_back(*id);
}

void MarkedTaskBase::StartTask() {
    show_marks(true);
    TaskBase::StartTask();
}

void MarkedTaskBase::onSceneLoad(SceneLoadType scene) {
    if (scene != SceneLoadType::IntroMovie && scene != SceneLoadType::MainMenu) show_marks(true);
}

void MarkedTaskBase::show_marks(bool shown) const {
    for (const std::string& key : mark_keys) AttentionMarkBase::SetMarkActive(key, shown);
    for (const std::uint16_t id : map_level_marks)
        if (MapLevel* const point = LevelsManager::GetMapLevel(id)) point->SetMarked(shown);
}

void CountedTask::Load(const XmlNode& element) {
    TaskBase::Load(element);
    task_count = XmlExtensions::GetAttributeByte(element, "count");
}

std::string CountedTask::Title() const {
    const std::string target = std::to_string(task_count);
    return Localization::Format(title_key, {target}) + " [" + std::to_string(count) + "/" + target + "]";
}

void CountedTask::StartTask() {
    count = 0;
    TaskBase::StartTask();
}

void CountedTask::Done() {
    count = task_count;
    TaskBase::Done();
}

void CountedTask::Save(BinaryUnit& unit) const {
    TaskBase::Save(unit);
    unit.Stream().WriteByte(count);
}

bool CountedTask::Load(BinaryUnit& unit) {
    return TaskBase::Load(unit) && unit.Stream().ReadByte(count);
}

void CountedTask::incCount(std::uint8_t amount) {
    count = static_cast<std::uint8_t>(std::min(count + amount, 255));
    if (count >= task_count)
        Done();
    else
        PlayerProfile::SaveQuests(true);
}
