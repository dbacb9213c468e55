#include "town/feasts/holiday_event.h"

#include <algorithm>
#include <utility>

#include "core/save/saved_values.h"
#include "core/texts/xml_extensions.h"

namespace SeasonsAndHolidaysManager {

void HolidayEvent::StartEvent() {
    Init();
    is_active = true;
}

const HolidayWork* HolidayEvent::GetHolidayWork(BuildingType building) const {
    const auto found = std::ranges::find(works, building, &HolidayWork::BuildingType);
    return found == works.end() ? nullptr : &*found;
}

void HolidayEvent::Load(const XmlNode& root) {
    const XmlNode* const list = XmlExtensions::Find(root, "Work");
    if (!list) return;
    for (const XmlNode& child : list->children) {
        HolidayWork work{GetBuildingType(child.name), XmlExtensions::GetAttributeString(child, "quest")};
        if (work.BuildingType != BuildingType::Unknown && !work.QuestName.empty())
            works.push_back(std::move(work));
    }
}

void HolidayEvent::Save(BinaryUnit& unit) const {
    SaveWriter(unit.Stream())(is_active);
}

bool HolidayEvent::Load(BinaryUnit& unit) {
    return SaveReader(unit.Stream())(is_active);
}

}  // namespace SeasonsAndHolidaysManager
