#pragma once

#include <cstdint>

#include "events/event.h"
#include "rules/building_type.h"
#include "rules/window_types.h"

/// What quests hear of the town's front, and ask of it. Outside the town nobody answers.
namespace BuildingWindows {

inline GameEvent::EventInvoker<BuildingType, WindowAction> EventBuildingAction;
inline GameEvent::EventInvoker<BuildingType, std::int32_t> EventBuildingTabOpened;

/// The town's front listens to these.
namespace Wishes {
inline GameEvent::EventInvoker<BuildingType, bool> close_button;
inline GameEvent::EventInvoker<BuildingType> update_locked;
}  // namespace Wishes

inline void SetWindowCloseButtonState(BuildingType building, bool is_shown) {
    Wishes::close_button.Run(building, is_shown);
}
/// Its locks have changed.
inline void UpdateLocked(BuildingType building) {
    Wishes::update_locked.Run(building);
}

}  // namespace BuildingWindows
