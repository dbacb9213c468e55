#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/save/binary_unit.h"
#include "rules/building_type.h"

struct CountedItemData;

/// The numbers are those in the save game.
enum class HolidayEventType : std::int32_t {
    None = -1,
    Christmas,
    RuStoreInstall,
    NewBuildSale,
    ZizurezSale
};

namespace SeasonsAndHolidaysManager {

/// A quest that a building's work tab offers during an event.
struct HolidayWork {
    ::BuildingType BuildingType = ::BuildingType::Unknown;
    std::string QuestName;
};

/// Something that goes on in the town for some days. Times are UTC ticks, as the clock's.
class HolidayEvent {
public:
    /// Both ends count.
    struct Dates {
        std::int64_t start = 0, end = 0;
    };

    HolidayEvent(HolidayEventType type, Dates when) : dates(when), holiday_type(type) {}
    virtual ~HolidayEvent() = default;

    HolidayEventType HolidayType() const { return holiday_type; }
    bool IsActive() const { return is_active; }
    virtual bool IsTownHasHolidayBuilding() const { return false; }

    virtual bool IsHolidayDate(std::int64_t time) const { return dates.start <= time && time <= dates.end; }
    std::int64_t GetRemainTime(std::int64_t time) const { return dates.end - time; }
    virtual bool IsHolidayCanStart() const { return true; }

    // Beginning and end fill the blocks that they change. The manager writes the file, once.
    virtual void StartEvent();
    virtual void EndEvent() { is_active = false; }
    /// Puts it into effect: when it begins, and when the program finds it running.
    virtual void Init() {}
    /// The town has loaded while it runs; also the town in which it begins.
    virtual void OnTownLoaded() {}

    /// The first of this building, or null.
    const HolidayWork* GetHolidayWork(BuildingType building) const;
    virtual bool NeedStartQuest(std::string_view /*name*/) const { return false; }
    /// True when it has shown something instead of the building's window.
    virtual bool ShowSpecialBuildingWindow(BuildingType) { return false; }
    virtual void GetItems(std::vector<CountedItemData>& /*items*/) const {}

    /// Its document.
    virtual void Load(const XmlNode& root);
    // Behind its type.
    virtual void Save(BinaryUnit& unit) const;
    virtual bool Load(BinaryUnit& unit);
    /// As if it had never run. Nothing of it stays in effect.
    virtual void SetDefaultValues() { is_active = false; }

protected:
    Dates dates;
    bool is_active = false;

private:
    HolidayEventType holiday_type;
    std::vector<HolidayWork> works;
};

/// Keeps the place of an event that is over for good.
class EmptyEvent : public HolidayEvent {
public:
    explicit EmptyEvent(HolidayEventType type) : HolidayEvent(type, {}) {}

    bool IsHolidayDate(std::int64_t) const override { return false; }
};

}  // namespace SeasonsAndHolidaysManager
