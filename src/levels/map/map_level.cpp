/*
 * Keeps what the data say of a map point apart from what play changes: its level, state and mark.
 * SetToDefault copies the defaults over the changing part, and only that part is saved and loaded.
 * Completion reaches other points through LevelsManager, so they must be loaded by then.
 */
#include "levels/map/map_level.h"

#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/save/saved_values.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/values.h"
#include "levels/map/levels_manager.h"

using namespace XmlExtensions;

void MapLevel::Load(const XmlNode& element) {
    id = GetAttributeUShort(element, "id");
    if (id == 0) throw AssetLoadException("MapLevel::Load: map level should have id");
    if (const XmlNode* node = Find(element, "DefaultLevel")) default_level_id = GetValueUShort(*node);
    if (const XmlNode* node = Find(element, "DefaultState"))
        default_state = GetLevelState(GetValueString(*node));
    if (const XmlNode* node = Find(element, "OpenMapLevels")) {
        const std::string text = GetValueString(*node);
        for (const std::string_view part : engine::SplitList(text)) {
            const auto opened = engine::ParseNumber<std::uint16_t>(part);
            if (!opened)
                throw AssetLoadException("MapLevel::Load: OpenMapLevels: no id: " + std::string(part));
            open_map_levels.push_back(*opened);
        }
    }
    // Comes last, as it copies the defaults that have just been read.
    SetToDefault();
}

void MapLevel::SetLevel(std::uint16_t new_level_id) {
    // The same level again must not bring back a mark that has been cleared.
    if (new_level_id == level_id) return;
    level_id = new_level_id;
    is_marked = true;
}

void MapLevel::Reveal() {
    // Without the test, a point already Shown would fall back to NeedShow.
    if (state == State::Hidden) state = State::NeedShow;
}

void MapLevel::OnLevelComplete() {
    is_marked = false;
    for (const std::uint16_t opened : open_map_levels)
        if (MapLevel* const point = LevelsManager::GetMapLevel(opened)) point->Reveal();
}

void MapLevel::SetToDefault() {
    level_id = default_level_id;
    state = default_state;
    is_marked = true;
}

void MapLevel::Save(BinaryUnit& unit) const {
    list_values(SaveWriter(unit.Stream()), *this);
}

bool MapLevel::Load(BinaryUnit& unit) {
    // The copy carries the id and defaults, which are not saved, and a failed read leaves the
    // point untouched. A state of 3 is refused, as Shown is 2.
    MapLevel saved = *this;
    if (!list_values(SaveReader(unit.Stream()), saved) || saved.state > State::Shown) return false;
    *this = saved;
    return true;
}

MapLevel::State MapLevel::GetLevelState(std::string_view text) {
    return Words::Parse<State>(text).value_or(State::Hidden);
}
