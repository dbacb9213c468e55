#pragma once

#include <cstdint>

#include "rules/price.h"
#include "rules/purchase_types.h"
#include "rules/reward.h"

class ItemData;

/// Tells the makers how the game is played. Placeholder: it is never activated, so nothing is sent.
namespace Metrics {

enum class MetricEvent : std::int32_t { LevelStart, LevelComplete, LevelLeave, LevelDeath, PlayerLevelUp };
/// The words are sent.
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

/// What it was spent on.
enum class CurrencyWasteTarget : std::int32_t { StatsReset = 11, MasteryReset };

inline void Activate() {}
inline void SendEvent(MetricEvent) {}
/// Sales and purchases in stores are summed up until somebody calls this.
inline void SendStackedEvents() {}
inline void PushToSoldStack(const ItemData*) {}

inline void SendCurrencyEarnedEvent(std::uint64_t /*amount*/, CurrencyType, CurrencyEarnSource) {}
inline void SendCurrencyEarnedEvent(const Price&, CurrencyEarnSource) {}
inline void SendCurrencyEarnedEvent(const ItemData&, std::int32_t /*count*/, CurrencyEarnSource) {}
inline void SendCurrencyEarnedEvent(const Reward&, CurrencyEarnSource) {}

inline void SendCurrencyWastedEvent(const Price&, CurrencyWasteTarget) {}
inline void SendFirstPurchaseEvent(::IAP::IAPProduct) {}
inline void SendPurchaseEvent(::IAP::IAPProduct) {}

}  // namespace Metrics
