#pragma once

#include <cstdint>

#include "events/event.h"
#include "rules/building_type.h"
#include "rules/window_types.h"

/// What quests and lessons hear of the windows of the town's buildings, and ask of them.
/// Placeholder: no building has a window, so the events never run.
namespace BuildingWindows {

inline GameEvent::EventInvoker<BuildingType, WindowAction> EventBuildingAction;
inline GameEvent::EventInvoker<BuildingType, std::int32_t> EventBuildingTabOpened;

inline void SetWindowCloseButtonState(BuildingType, bool /*is_shown*/) {}
/// Its locks have changed.
inline void UpdateLocked(BuildingType) {}

}  // namespace BuildingWindows
