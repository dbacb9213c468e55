#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "events/event.h"
#include "rules/game_season.h"
#include "town/feasts/holiday_event.h"

/// What the calendar does to the town: summer or winter, and at most one holiday event. The season is read
/// when the program starts; events begin and end when the town loads.
namespace SeasonsAndHolidaysManager {

void Reset();
void Init();
/// The document "ChristmasHoliday"; others are ignored.
void Load(const XmlNode& root);

::GameSeason GameSeason();
void SetSeason(::GameSeason season);
GameEvent::Event<::GameSeason>& EventSeasonChanged();
/// "winter" in any case; all else is summer.
::GameSeason GetGameSeason(std::string_view text);

HolidayEventType CurrentHolidayEvent();
GameEvent::Event<HolidayEventType>& EventHolidayChanged();

// Of the current event. Without one: false, 0 and nothing.
bool IsTownHasHolidayBuilding();
std::int64_t HolidayRemainTime();  // ticks of 100 ns; negative when only the next town load is missing
const HolidayWork* GetHolidayWork(BuildingType building);
bool NeedStartQuest(std::string_view name);
/// True when it has shown something instead of the building's window.
bool ShowSpecialBuildingWindow(BuildingType building);
void GetItems(std::vector<CountedItemData>& items);
/// The holiday building has been entered.
void OpenCurrentHolidayWindow();

void Save(BinaryUnit& unit);
/// An event that can't be read costs only itself. False when one lacks even its type; then
/// `SetDefaultValues` follows.
bool Load(BinaryUnit& unit);
/// For a new game.
void SetDefaultValues();

}  // namespace SeasonsAndHolidaysManager
