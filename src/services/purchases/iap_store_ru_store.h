#pragma once

#include "services/purchases/iap_store_base.h"

namespace IAP {

/// Sells through the second shop, in two steps: the money is held until the game confirms that it has given
/// the goods, and goes back to the player when it can't.
class IAPStoreRuStore : public IAPShopStore {
public:
    /// Purchases that an earlier run has left open are settled only while `is_main_menu_active`.
    IAPStoreRuStore(const Catalogue& products, const OnProductPurchase& handler,
                    std::function<bool()> is_main_menu_active);

    void Init() override;
    bool IsInstalled() const override { return is_init && client->IsInstalled(); }
    bool IsAuthorized() const override { return is_authorized; }
    void InitiatePurchase(IAPProduct product, Sale sale) override;

private:
    struct SettleLines;

    void on_availability(platform::Shop::Connection connection, const platform::ShopFailure& error);
    void on_authorization_status(const platform::ShopFailure& error, bool is_signed_in);
    void on_products(const platform::ShopFailure& error, const std::vector<StoreProduct>& products);
    void on_left_over_purchases(const platform::ShopFailure& error,
                                const std::vector<platform::Purchase>& purchases);
    void on_purchase(IAPProduct product, const platform::ShopFailure& error, platform::Purchase purchase);
    /// Gives the goods and confirms the purchase, or else cancels it.
    void settle(IAPProduct product, const platform::Purchase& purchase, const SettleLines& lines);

    std::function<bool()> is_in_main_menu;
    platform::Shop* client = nullptr;  // none before `Init`, and in a game without outside services
    bool is_authorized = false;
};

}  // namespace IAP
