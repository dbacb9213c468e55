#pragma once

#include "events/event.h"
#include "services/purchases/iap_store_base.h"

namespace IAP {

/// Sells through the main shop. An order whose goods can't be given stays open, and the shop brings it again
/// at the next start.
class IAPStoreGoogle : public IAPShopStore {
public:
    IAPStoreGoogle(const Catalogue& products, const OnProductPurchase& handler);

    void Init() override;
    bool IsInstalled() const override { return true; }
    bool IsAuthorized() const override { return true; }
    void InitiatePurchase(IAPProduct product, Sale sale) override;

private:
    void connect_and_fetch();
    void on_products_fetched(const platform::ShopFailure& error, const std::vector<StoreProduct>& products);
    void on_purchases_fetched(const platform::ShopFailure& error,
                              const std::vector<platform::Purchase>& purchases);
    void on_purchase_pending(const platform::Purchase& order);
    void on_purchase_failed(const StoreProduct& store_product, const platform::ShopError& error);

    platform::Shop* controller = nullptr;  // none before `Init`, and in a game without outside services
    GameEvent::EventConnections connections;
};

}  // namespace IAP
