#pragma once

#include <cstdint>
#include <functional>

#include "events/event.h"

/// Films that the player watches for a reward, and those he must watch. One of each kind is kept loaded.
namespace GameAds {

/// Where a film with a reward is offered. The words are sent.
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
    ShrineCardsRerollButton,
};
enum class RewardedAdsResult : std::int32_t { RecieveReward, DisplayFailed, Hidden };
using RewardedAdsCallback = std::function<void(RewardedAdsResult)>;

void Reset();
/// Without an outside service no film is ever ready.
void Init();
void Update();

bool IsRewardedAdReady();
/// The callback runs once, perhaps in another scene; not at all when another film is asked for meanwhile.
void ShowRewardedAd(RewardedAdPlacement placement, RewardedAdsCallback callback);
GameEvent::Event<>& EventOnRewardedAdsReady();

bool IsInterstitialReady();
void ShowInterstitial();

/// A reward has been earned, or a film without one is shown.
GameEvent::Event<>& EventPlayerWatchAds();

}  // namespace GameAds
