#pragma once

#include <cstdint>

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
/// For a new game.
inline void SetDefaultValues() {}

}  // namespace SeasonsAndHolidaysManager
