#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "rules/purchase_types.h"

/// Buying with money, in the store that the player has chosen. Whatever is paid reaches the game through one
/// handler, in a later frame or even a later run.
namespace IAP {

/// True when the goods were NOT granted: then the purchase is not confirmed. `order` is the store's name for
/// this purchase. It comes again at each start until the store has heard that the goods were granted.
using OnProductPurchase = std::function<bool(const StoreProduct*, PurchaseResult, IAPProduct,
                                             const std::string& error, const std::string& order)>;

void Reset();
void SetOnProductPurchaseCallback(OnProductPurchase handler);
/// Starts all stores, once. From here on purchases arrive, also those that an earlier run has left
/// unconfirmed; one of the stores hands these over only in the main menu.
void Init(bool (*is_main_menu_active)());

/// For buying and for the prices shown.
StoreType CurrentStoreType();
/// Unknown means Google.
void SetCurrentStoreType(StoreType store);

/// Whether the current store has answered that it sells.
bool IsInit();
bool IsInit(StoreType store);
bool IsInstalled(StoreType store);
bool IsAuthorized(StoreType store);

/// At its price of the moment. Throws a standard exception without a handler, or for a product that isn't
/// sold.
void InitiatePurchase(IAPProduct product);

void SetSale(IAPProduct product, Sale sale);
/// For all products without a sale of their own.
void SetGlobalSale(Sale sale);
Sale GetSale(IAPProduct product);

/// The number alone: "4.99".
std::string GetProductPrice(IAPProduct product);
// As the player reads it: what it costs now, and without a sale.
std::string GetProductPriceIso(IAPProduct product);
std::string GetBaseProductPriceIso(IAPProduct product);
std::string GetProductIsoCurrencyCode(IAPProduct product);

/// By its word in the enumeration; Unknown for any other text.
IAPProduct GetProductFromString(std::string_view text);
/// Writes the prices of all stores to the log.
void LogProdutcs();

}  // namespace IAP
