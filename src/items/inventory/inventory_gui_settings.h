#pragma once

#include <cstdint>

/// How a bag is shown in lines and pages, and when it grows.
struct InventoryGUISettings {
    InventoryGUISettings(std::int32_t slots_in_line, std::int32_t slots_at_screen, bool need_resize)
        : SlotsInLine(slots_in_line),
          SlotsAtScreen(slots_at_screen),
          MinEmptySlots(slots_in_line),
          MaxEmptySlots(2 * slots_in_line),
          NeedResize(need_resize) {}

    std::int32_t SlotsInLine;
    std::int32_t SlotsAtScreen;  // a bag never has fewer
    std::int32_t MinEmptySlots, MaxEmptySlots;
    bool NeedResize;
};
