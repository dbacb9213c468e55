#pragma once

#include <cstdint>
#include <string_view>

#include "rules/building_type.h"
#include "town/quests/tasks/task_base.h"

/// A task that sends the hero into one of the town's buildings.
class BuildingTask : public MarkedTaskBase {
public:
    void Load(const XmlNode& element) override;

protected:
    /// The name is for the line about an unknown building.
    explicit BuildingTask(std::string_view class_name) : MarkedTaskBase(Scenes::Town), name(class_name) {}
    /// It is done when the building's window has opened.
    bool init() override;

    BuildingType building_type = BuildingType::Unknown;

private:
    std::string_view name;
};

class EnterBuildingTask : public BuildingTask {
public:
    EnterBuildingTask() : BuildingTask("EnterBuildingTask") {}
};

class OpenBuildingTabTask : public BuildingTask {
public:
    OpenBuildingTabTask() : BuildingTask("OpenBuildingTabTask") {}
    void Load(const XmlNode& element) override;

private:
    static constexpr std::int32_t kAnyTab = -1;
    bool init() override;

    std::int32_t tab_index = kAnyTab;
};

/// He must read the greeting before he may leave again.
class LookAroundTownTask : public BuildingTask {
public:
    LookAroundTownTask() : BuildingTask("LookAroundTownTask") {}

private:
    bool init() override;

    bool is_hello_readed = false;
};
