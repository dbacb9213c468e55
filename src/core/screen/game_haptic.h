#pragma once

#include <cstdint>

enum class HapticFeedbackType : std::int32_t { None, Light, Medium, Heavy };

/// Short pulses of the game pad that let the player feel a blow.
namespace GameHaptic {

/// The player's settings set it.
inline bool is_vibration_enabled = true;

void PlayFeedback(HapticFeedbackType type);

}  // namespace GameHaptic
