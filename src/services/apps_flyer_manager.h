#pragma once

#include <cstdint>

namespace platform {
struct AdReport;
}

enum class TutorialType : std::int32_t;

/// Tells from which advertisement a player came. Placeholder: it is never activated, so nothing is sent.
namespace AppsFlyerManager {

inline void Init() {}
inline void SendTutorialEvent(TutorialType) {}
inline void SendAdEvent(const platform::AdReport&) {}
inline void SendLoginEvent(std::uint64_t /*play_seconds*/, std::int32_t /*play_days*/) {}

}  // namespace AppsFlyerManager
