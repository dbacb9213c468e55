#include "core/screen/game_haptic.h"

#include "engine/input/input.h"

void GameHaptic::PlayFeedback(HapticFeedbackType type) {
    if (!is_vibration_enabled) return;
    switch (type) {
        case HapticFeedbackType::None:
            break;
        case HapticFeedbackType::Light:
            return engine::Input::Rumble(0.3f, 0.03f);
        case HapticFeedbackType::Medium:
            return engine::Input::Rumble(0.6f, 0.06f);
        case HapticFeedbackType::Heavy:
            return engine::Input::Rumble(1, 0.12f);
    }
}
