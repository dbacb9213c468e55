#pragma once

#include <cstdint>
#include <string>

#include "rules/price.h"
#include "rules/purchase_types.h"
#include "rules/reward.h"

class ItemData;
namespace StoresManager {
enum class StoreType : std::int32_t;
}
namespace platform {
struct Revenue;
}

/// Tells the makers how the game is played: the runs, the hero's levels, purchases, and where gold and
/// diamonds come from and go to. Nothing is sent or summed up before it is active.
namespace Metrics {

// The words of these three are sent.
enum class MetricEvent : std::int32_t { LevelStart, LevelComplete, LevelLeave, LevelDeath, PlayerLevelUp };
enum class CurrencyEarnSource : std::int32_t {
    Dungeon,
    ItemSell,
    MagicChest,
    Salary,
    CatInBag,
    Quest,
    IAP,
    DailyChallenge,
    Arena,
    BreakTraining,
    Tutorial,
    FacebookLink,
};
enum class CurrencyWasteTarget : std::int32_t {
    ForgeBuy,
    StoreBuy,
    ForgeItemLevelUp,
    ForgeItemQualityUp,
    ForgeItemMelt,
    Training,
    ArenaRefresh,
    StoreRefresh,
    ForgeRefresh,
    MagicChest,
    Arena,
    StatsReset,
    MasteryReset,
};

void Reset();
/// Without a key, or without an outside service, it stays inactive.
void Activate(const std::string& api_key);
bool IsInit();
/// The service's name for this device. Empty until it has come; asking for it may repeat the request.
const std::string& GetDeviceId();

void SendEvent(MetricEvent event_type);
void SendFirstPurchaseEvent(::IAP::IAPProduct product);
void SendPurchaseEvent(::IAP::IAPProduct product);
/// Nothing without a currency.
void SendRevenue(const platform::Revenue& revenue);

// They tell what the player has as well, so they are called after the change.
void SendCurrencyEarnedEvent(const Price& price, CurrencyEarnSource source);
void SendCurrencyEarnedEvent(const Reward& reward, CurrencyEarnSource source);
/// Nothing for items other than gold and diamonds.
void SendCurrencyEarnedEvent(const ItemData& data, std::int32_t count, CurrencyEarnSource source);
void SendCurrencyWastedEvent(const Price& price, CurrencyWasteTarget target);
/// Each of the two that is not 0.
void SendCurrencyWastedEvent(std::uint64_t gold, std::uint64_t diamonds, CurrencyWasteTarget target);

// Trade in the stores: diamonds are told at once, gold is summed up until `SendStackedEvents`.
void PushToSoldStack(const ItemData* item);
void PushToBoughtStack(const Price& price, StoresManager::StoreType store_type);
void SendStackedEvents();

}  // namespace Metrics
