#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "rules/purchase_types.h"

/// Buying with money. Whatever is paid reaches the game through one handler.
/// Placeholder: no store is ever started.
namespace IAP {

/// True when the goods were NOT granted: then the purchase stays unconfirmed.
using OnProductPurchase =
    std::function<bool(const StoreProduct*, PurchaseResult, IAPProduct, const std::string& error)>;

void Reset();
/// From here on purchases arrive, also older ones that are still unconfirmed.
inline void Init() {}
void SetOnProductPurchaseCallback(OnProductPurchase handler);

inline Sale GetSale(IAPProduct) {
    return Sale::NoSale;
}
// With their currency: what it costs now, and without a sale. Empty while no store is started.
inline std::string GetProductPriceIso(IAPProduct) {
    return {};
}
inline std::string GetBaseProductPriceIso(IAPProduct) {
    return {};
}

/// For buying and for the prices shown.
StoreType CurrentStoreType();
/// Unknown means Google.
void SetCurrentStoreType(StoreType store);

}  // namespace IAP
