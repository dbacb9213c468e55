#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "events/event.h"

/// Films that the player watches for a reward, and those he must watch. Placeholder: none is ever ready.
namespace GameAds {

/// Where a film with a reward is offered.
enum class RewardedAdPlacement : std::int32_t {
    Unknown,
    CatInBag,
    TownRewardButton,
    DungeonRewardButton,
    Resurrection,
    LootAfterDeath,
    ArenaAttemptsRefresh,
    InnStoreRefresh,
    ForgeStoreRefresh,
};
enum class RewardedAdsResult : std::int32_t { RecieveReward, DisplayFailed, Hidden };
using RewardedAdsCallback = std::function<void(RewardedAdsResult)>;

/// Whoever sets it has a film ready; only tests do.
inline std::function<void(RewardedAdPlacement, RewardedAdsCallback)> show_rewarded_ad;

inline void Reset() {
    show_rewarded_ad = nullptr;
}
inline void Init() {}
inline void Update() {}

inline bool IsInterstitialReady() {
    return false;
}
inline void ShowInterstitial() {}

inline bool IsRewardedAdReady() {
    return show_rewarded_ad != nullptr;
}
/// The callback runs once, perhaps in another scene.
inline void ShowRewardedAd(RewardedAdPlacement placement, RewardedAdsCallback callback) {
    if (!IsRewardedAdReady()) return callback(RewardedAdsResult::DisplayFailed);
    show_rewarded_ad(placement, std::move(callback));
}

inline GameEvent::Event<>& EventPlayerWatchAds() {
    static GameEvent::EventInvoker<> event;
    return event;
}

}  // namespace GameAds
