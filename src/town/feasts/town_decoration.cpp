/*
 * Switches scene objects and materials when the season or the holiday changes. Creation registers
 * this decoration as the current one, applies the present season and holiday, and then subscribes,
 * so later changes take the same two update paths. Season and holiday each keep a pointer to the
 * settings in force, which tells the next update what to switch off. The static call reaches keyed
 * holiday objects through the current decoration.
 */
#include "town/feasts/town_decoration.h"

#include <algorithm>
#include <span>

#include "engine/templates/fields.h"
#include "town/feasts/seasons_and_holidays_manager.h"

namespace {

engine::Ref<TownDecoration> current_decoration;

void set_active(std::span<const engine::Ref<engine::SceneObject>> objects, bool active) {
    for (const auto& object : objects)
        if (object) object->SetActive(active);
}

}  // namespace

void TownDecoration::SetManualHolidayObjectEnabled(std::string_view key, bool enabled) {
    if (!current_decoration || !current_decoration->current_holiday_settings) return;
    const auto& objects = current_decoration->current_holiday_settings->manualHolidayObjects;
    // The first match wins: with a key listed twice, the second object is never switched from
    // here.
    const auto found = std::ranges::find(objects, key, &NamedHolidayObjects::Key);
    if (found != objects.end() && found->HolidayObject) found->HolidayObject->SetActive(enabled);
}

void TownDecoration::DecorationMaterials::Describe(engine::Fields& fields) {
    fields("decorationRenderer", decorationRenderer);
    fields("material", material);
}

void TownDecoration::SeasonSettings::Describe(engine::Fields& fields) {
    fields("season", season);
    fields("decorationMaterials", decorationMaterials);
    fields("seasonObjects", seasonObjects);
}

void TownDecoration::NamedHolidayObjects::Describe(engine::Fields& fields) {
    fields("Key", Key);
    fields("HolidayObject", HolidayObject);
}

void TownDecoration::HolidaySettings::Describe(engine::Fields& fields) {
    fields("holidayType", holidayType);
    fields("holidayObjects", holidayObjects);
    fields("manualHolidayObjects", manualHolidayObjects);
}

void TownDecoration::Describe(engine::Fields& fields) {
    fields("seasonDecorationMaterials", seasonDecorationMaterials);
    fields("holidaySettings", holidaySettings);
}

void TownDecoration::Created() {
    current_decoration = this;
    // Gives the first update something to switch off. With an empty list the pointer stays null,
    // but then update_season finds nothing and returns before using it.
    if (!seasonDecorationMaterials.empty()) current_season_settings = &seasonDecorationMaterials.front();
    update_season(SeasonsAndHolidaysManager::GameSeason());
    update_holiday_event(SeasonsAndHolidaysManager::CurrentHolidayEvent());
    SeasonsAndHolidaysManager::EventSeasonChanged().Connect(
        connections, [this](GameSeason season) { update_season(season); });
    SeasonsAndHolidaysManager::EventHolidayChanged().Connect(
        connections, [this](HolidayEventType type) { update_holiday_event(type); });
}

void TownDecoration::update_season(GameSeason season) {
    const auto found = std::ranges::find(seasonDecorationMaterials, season, &SeasonSettings::season);
    if (found == seasonDecorationMaterials.end()) return;
    // Off comes before on, so an object listed for both seasons ends up active.
    set_active(current_season_settings->seasonObjects, false);
    // The pointer leads into the vector, which must not grow or be replaced from now on.
    current_season_settings = &*found;
    for (const auto& [renderer, material] : found->decorationMaterials)
        if (renderer) renderer->SetMaterial(material);
    set_active(found->seasonObjects, true);
}

void TownDecoration::update_holiday_event(HolidayEventType type) {
    if (const HolidaySettings* const old = current_holiday_settings) {
        // A repeated holiday stops here, which leaves the manual objects as they were last
        // switched.
        if (old->holidayType == type) return;
        set_active(old->holidayObjects, false);
        for (const auto& [key, object] : old->manualHolidayObjects)
            if (object) object->SetActive(false);
    }
    const auto found = std::ranges::find(holidaySettings, type, &HolidaySettings::holidayType);
    // Unlike a season, a holiday without settings clears the pointer: the old objects are already
    // off, and manual switching does nothing until a holiday with settings comes.
    current_holiday_settings = found == holidaySettings.end() ? nullptr : &*found;
    if (current_holiday_settings) set_active(found->holidayObjects, true);
}
