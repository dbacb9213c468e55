#pragma once

#include "events/event.h"

/// Films that the player watches for a reward, and those he must watch. Placeholder: none is ever ready.
namespace GameAds {

inline void Init() {}
inline void Update() {}

inline bool IsInterstitialReady() {
    return false;
}
inline void ShowInterstitial() {}

inline GameEvent::Event<>& EventPlayerWatchAds() {
    static GameEvent::EventInvoker<> event;
    return event;
}

}  // namespace GameAds
