/*
 * Reads the training tables from XML and finds the price and duration of a level in them. The
 * manager has each table read in full before it goes into the map under its type; callers then ask
 * for a table by that type and for a level in it. Within a table the requirements of level n stand
 * at index n - 1.
 */
#include "town/masteries/training_info.h"

#include <algorithm>
#include <string>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "core/texts/xml_extensions.h"

void TrainingInfo::Load(const XmlNode& element) {
    requirements.clear();
    TrainingRequirements last_read{.Price = {}, .Duration = 1};  // has what a level leaves out
    for (const XmlNode& level : element.children) {
        if (level.name != "Level") continue;
        const std::int32_t number = XmlExtensions::GetAttributeInt(level, "num");
        if (number < 1) throw AssetLoadException("TrainingInfo::Load: training level should be more than 0");
        last_read.Price.Load(level);
        if (const XmlNode* const node = XmlExtensions::Find(level, "Duration"))
            last_read.Duration = XmlExtensions::GetValueFloat(*node);

        const auto count = static_cast<std::size_t>(number);
        // Gaps are filled from the last entry so far: with levels 1 and 4 given, 2 and 3 become
        // copies of 1. Ahead of the first entry the defaults of the struct fill in, such as 600
        // seconds.
        const TrainingRequirements filler =
            requirements.empty() ? TrainingRequirements{} : requirements.back();
        if (requirements.size() < count) requirements.resize(count, filler);
        requirements[count - 1] = last_read;
    }
    // `GetRequirements` takes 1 from the size, so a table without levels still needs an entry.
    if (requirements.empty()) requirements.emplace_back();
}

const TrainingInfo::TrainingRequirements& TrainingInfo::GetRequirements(std::int32_t level) const {
    // With 5 entries, level 9 gives min(9, 5) - 1 = 4, the last. The lower bound comes before the
    // cast: -1 as `size_t` would be huge and pick the last entry, not the first.
    return requirements[std::min(static_cast<std::size_t>(std::max(level, 1)), requirements.size()) - 1];
}

namespace TrainingInfoManager {
namespace {

OrderedMap<std::string, TrainingInfo> training_infos;

void add(const XmlNode& element) {
    const std::string type = XmlExtensions::GetAttributeString(element, "type");
    if (type.empty())
        throw AssetLoadException(
            "TrainingInfoManager::Load: TrainingRequirements should have type attribute");
    TrainingInfo table;
    try {
        table.Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("TrainingInfoManager::Load: can't load training info");
        throw;
    }
    if (!training_infos.Add(type, std::move(table)))
        throw AssetLoadException("TrainingInfoManager::Load: dublicate training info type = " + type);
}

}  // namespace

void Reset() {
    training_infos.Clear();
}

void Load(const XmlNode& root) {
    if (root.name != "TrainingInfo")
        throw AssetLoadException("TrainingInfoManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children)
        if (child.name == "TrainingRequirements") add(child);
}

const TrainingInfo* GetTrainingInfo(std::string_view type) {
    const TrainingInfo* const table = training_infos.Find(type);
    if (!table) GameLog::Error("Can't find training info " + std::string(type));
    return table;
}

}  // namespace TrainingInfoManager
