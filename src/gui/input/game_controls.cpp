#include "gui/input/game_controls.h"

#include <array>

namespace GameControls {
namespace {

constexpr std::array<bool, 3> kAllEnabled{true, true, true};  // by TouchAction
std::array<bool, 3> touches_enabled = kAllEnabled;

}  // namespace

void Reset() {
    touches_enabled = kAllEnabled;
}

bool IsTouchEnabled(TouchAction touch) {
    return touches_enabled[static_cast<std::size_t>(touch)];
}

void SetTouchEnabled(TouchAction touch, bool enabled) {
    touches_enabled[static_cast<std::size_t>(touch)] = enabled;
}

}  // namespace GameControls
