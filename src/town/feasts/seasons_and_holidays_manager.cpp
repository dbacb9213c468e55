#include "town/feasts/seasons_and_holidays_manager.h"

#include <array>
#include <chrono>
#include <optional>
#include <string>
#include <utility>

#include "core/files/game_log.h"
#include "core/texts/words.h"
#include "engine/base/xml.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_state.h"
#include "save/one_write.h"
#include "save/save_blocks.h"
#include "town/feasts/christmas_event.h"
#include "town/feasts/magic_chest.h"
#include "town/feasts/sale_events.h"
#include "town/tutorials/tutorial_manager.h"

namespace SeasonsAndHolidaysManager {
namespace {

struct State {
    ::GameSeason current_season = ::GameSeason::Summer;

    ChristmasEvent christmas;
    EmptyEvent ru_store_install{HolidayEventType::RuStoreInstall};
    NewBuildSaleEvent new_build_sale;
    EmptyEvent zizurez_sale{HolidayEventType::ZizurezSale};
    /// By their type.
    const std::array<HolidayEvent*, 4> holidays{&christmas, &ru_store_install, &new_build_sale,
                                                &zizurez_sale};

    HolidayEvent* current_event = nullptr;
    bool is_loaded = false;

    GameEvent::EventInvoker<HolidayEventType> event_holiday_changed;
    GameEvent::EventInvoker<::GameSeason> event_season_changed;
    GameEvent::EventConnections connections;
};
std::optional<State> state{std::in_place};

/// A greeting must not come on top of a lesson, or of the question whether to go on with a run.
bool is_hero_busy() {
    // One by one: `IsAnyTutorialInProgress` doesn't know of a lesson that began in this frame.
    for (int type = 0; type < static_cast<int>(TutorialType::Count); ++type)
        if (TutorialManager::IsTutorialInProgress(static_cast<TutorialType>(type))) return true;
    return PlayerProfile::HasSavedLevel();
}

HolidayEvent* find_due_event(std::int64_t now) {
    for (HolidayEvent* event : state->holidays)
        if (event->IsHolidayCanStart() && event->IsHolidayDate(now)) return event;
    return nullptr;
}

void update_holiday(std::int64_t now) {
    state->christmas.SetWinter(now);  // the clock may have been wrong at the start
    HolidayEvent* const old = state->current_event;
    if (old && old->IsHolidayDate(now)) return;
    const PlayerProfile::OneWrite whole_change;
    if (old) old->EndEvent();
    state->current_event = is_hero_busy() ? nullptr : find_due_event(now);
    if (!old && !state->current_event) return;
    if (state->current_event) state->current_event->StartEvent();
    PlayerProfile::SaveHolidays(true);
    state->event_holiday_changed.Run(CurrentHolidayEvent());
}

void on_scene_loaded(SceneLoadType scene) {
    if (scene != SceneLoadType::Town || !state->is_loaded) return;
    update_holiday(engine::Clock::UtcNow());
    if (state->current_event) state->current_event->OnTownLoaded();
}

void read_event(HolidayEvent& event, BinaryUnit& unit) {
    if (!event.Load(unit)) {
        GameLog::Warning("SeasonsAndHolidaysManager::Load: can't read an event");
        event.SetDefaultValues();
    }
    if (!event.IsActive()) return;
    HolidayEvent* const old = std::exchange(state->current_event, &event);
    if (old && old != &event) old->EndEvent();
}

}  // namespace

void Reset() {
    state.emplace();
}

void Init() {
    const std::chrono::month month = engine::Clock::DateOf(engine::Clock::UtcNow()).month();
    const bool is_winter = month == std::chrono::December || month <= std::chrono::February;
    SetSeason(is_winter ? ::GameSeason::Winter : ::GameSeason::Summer);
    state->christmas.SetWinter(engine::Clock::UtcNow());
    GameState::EventSceneLoaded().Connect(state->connections, on_scene_loaded);
}

void Load(const XmlNode& root) {
    if (root.name == "ChristmasHoliday") state->christmas.Load(root);
}

::GameSeason GameSeason() {
    return state->current_season;
}

void SetSeason(::GameSeason season) {
    state->current_season = season;
    state->event_season_changed.Run(season);
}

GameEvent::Event<::GameSeason>& EventSeasonChanged() {
    return state->event_season_changed;
}

::GameSeason GetGameSeason(std::string_view text) {
    return Words::ParseAnyCase<::GameSeason>(text).value_or(::GameSeason::Summer);
}

HolidayEventType CurrentHolidayEvent() {
    return state->current_event ? state->current_event->HolidayType() : HolidayEventType::None;
}
GameEvent::Event<HolidayEventType>& EventHolidayChanged() {
    return state->event_holiday_changed;
}

bool IsTownHasHolidayBuilding() {
    return state->current_event && state->current_event->IsTownHasHolidayBuilding();
}
std::int64_t HolidayRemainTime() {
    return state->current_event ? state->current_event->GetRemainTime(engine::Clock::UtcNow()) : 0;
}
const HolidayWork* GetHolidayWork(BuildingType building) {
    return state->current_event ? state->current_event->GetHolidayWork(building) : nullptr;
}
bool NeedStartQuest(std::string_view name) {
    return state->current_event && state->current_event->NeedStartQuest(name);
}
bool ShowSpecialBuildingWindow(BuildingType building) {
    return state->current_event && state->current_event->ShowSpecialBuildingWindow(building);
}
void GetItems(std::vector<CountedItemData>& items) {
    if (state->current_event) state->current_event->GetItems(items);
}

void OpenCurrentHolidayWindow() {
    if (CurrentHolidayEvent() == HolidayEventType::Christmas)
        GameGUIBase::ShowMagicChestWindow(MagicChest::Mode::Christmas);
}

void Save(BinaryUnit& unit) {
    for (const HolidayEvent* event : state->holidays) {
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::HolidayEvent);
        child.Stream().WriteByte(static_cast<std::uint8_t>(event->HolidayType()));
        event->Save(child);
    }
}

bool Load(BinaryUnit& unit) {
    for (int i = 0; i < unit.NumChildren(); ++i) {
        BinaryUnit& child = unit.GetChild(i);
        child.Stream().Seek(0);
        std::uint8_t type;
        if (!child.Stream().ReadByte(type)) return false;
        if (type < state->holidays.size())
            read_event(*state->holidays[type], child);
        else
            GameLog::Warning("SeasonsAndHolidaysManager::Load: there is no event " + std::to_string(type));
    }
    state->is_loaded = true;
    if (!state->current_event) return true;
    state->current_event->Init();
    state->event_holiday_changed.Run(CurrentHolidayEvent());
    return true;
}

void SetDefaultValues() {
    for (HolidayEvent* event : state->holidays) event->SetDefaultValues();
    state->is_loaded = true;
    if (std::exchange(state->current_event, nullptr))
        state->event_holiday_changed.Run(HolidayEventType::None);
}

}  // namespace SeasonsAndHolidaysManager
