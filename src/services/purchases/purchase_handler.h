#pragma once

#include <string>

#include "rules/purchase_types.h"

/// Where all that is bought with money arrives.
namespace PlayerProfile {

/// Gives the player what he has paid for. True when he did not get it or it could not be saved: then the
/// store must not take the purchase for done.
bool OnProductPurchase(const IAP::StoreProduct* product, IAP::PurchaseResult result, IAP::IAPProduct id,
                       const std::string& error, const std::string& order);

}  // namespace PlayerProfile
