#pragma once

#include <cstdint>
#include <string>

#include "platform/attribution.h"
#include "rules/purchase_types.h"

namespace platform {
struct AdReport;
struct ShopProduct;
}  // namespace platform

enum class TutorialType : std::int32_t;

/// Finds out from which advertisement a player came, and tells that service how far he gets. Nothing is sent
/// before `Init`.
namespace AppsFlyerManager {

enum AFEventType : std::int32_t {
    AFEventLogin = 1,
    AFEventPurchase = 2,
    AFEventTutorial = 4,
    AFEventAd = 8,
};

void Reset();
/// Does nothing without an outside service.
void Init(const std::string& key);
bool IsInit();
/// The service's name for this device; empty before `Init`.
std::string GetDeviceId();

/// The kinds of events that go out. At first those of login and purchase do.
void SetSendEventTypeMask(std::int32_t mask);

/// Whatever the mask.
void SendEvent(const std::string& event_name, const platform::Attribution::Values& values);
void SendLoginEvent(std::uint64_t global_game_time, std::int32_t days_count);
void SendTutorialEvent(TutorialType type);
/// Of a film that has earned something.
void SendAdEvent(const platform::AdReport& ad);
void SendPurchaseEvent(const platform::ShopProduct& product, IAP::StoreType store);

}  // namespace AppsFlyerManager
