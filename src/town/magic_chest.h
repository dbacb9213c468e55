#pragma once

#include <cstdint>

#include "events/event.h"

/// The chest that gives random goods for a key or for diamonds. Placeholder: it is never opened.
namespace MagicChest {

/// For a new game.
inline void ClearData() {}

inline GameEvent::Event<std::int32_t>& EventMagicChestOpened() {
    static GameEvent::EventInvoker<std::int32_t> event;
    return event;
}

}  // namespace MagicChest
