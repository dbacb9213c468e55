#include "town/quests/tasks/building_tasks.h"

#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/texts/xml_extensions.h"
#include "town/building_windows.h"

void BuildingTask::Load(const XmlNode& element) {
    MarkedTaskBase::Load(element);
    building_type = GetBuildingType(XmlExtensions::GetAttributeString(element, "building"));
    if (building_type == BuildingType::Unknown)
        throw AssetLoadException(std::string(name) + "::Load: unknown building type.");
}

bool BuildingTask::init() {
    BuildingWindows::EventBuildingAction.Connect(
        connections, [this](BuildingType building, WindowAction action) {
            if (building == building_type && action == WindowAction::Opened) Done();
        });
    return true;
}

void OpenBuildingTabTask::Load(const XmlNode& element) {
    BuildingTask::Load(element);
    tab_index = XmlExtensions::GetAttributeInt(element, "tab", kAnyTab);
}

bool OpenBuildingTabTask::init() {
    if (tab_index == kAnyTab) return BuildingTask::init();
    BuildingWindows::EventBuildingTabOpened.Connect(connections,
                                                    [this](BuildingType building, std::int32_t tab) {
                                                        if (building == building_type && tab == tab_index)
                                                            Done();
                                                    });
    return true;
}

bool LookAroundTownTask::init() {
    is_hello_readed = false;
    BuildingWindows::SetWindowCloseButtonState(building_type, false);
    BuildingWindows::EventBuildingAction.Connect(
        connections, [this](BuildingType building, WindowAction action) {
            if (building != building_type) return;
            if (action == WindowAction::HelloReaded) {
                is_hello_readed = true;
                show_marks(false);
                BuildingWindows::SetWindowCloseButtonState(building_type, true);
            }
            if (action == WindowAction::Closed && is_hello_readed) Done();
        });
    return true;
}
