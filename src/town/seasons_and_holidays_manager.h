#pragma once

#include <cstdint>

#include "events/event.h"

/// The numbers are those in the save game.
enum class HolidayEventType : std::int32_t {
    None = -1,
    Christmas,
    RuStoreInstall,
    NewBuildSale,
    ZizurezSale
};

/// Summer, winter and the events of some weeks. Placeholder: there is no holiday.
namespace SeasonsAndHolidaysManager {

inline void Init() {}

inline HolidayEventType CurrentHolidayEvent() {
    return HolidayEventType::None;
}
inline bool IsTownHasHolidayBuilding() {
    return false;
}
inline GameEvent::Event<HolidayEventType>& EventHolidayChanged() {
    static GameEvent::EventInvoker<HolidayEventType> event;
    return event;
}
/// For a new game.
inline void SetDefaultValues() {}

}  // namespace SeasonsAndHolidaysManager
