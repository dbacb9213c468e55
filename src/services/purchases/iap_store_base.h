#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/shop.h"
#include "services/purchases/iap.h"
#include "services/purchases/iap_catalogue.h"

namespace IAP {

inline constexpr std::string_view kCurrencyCodeUnknown = "Unknown";

/// One store behind `IAP`.
class IAPStoreBase {
public:
    virtual ~IAPStoreBase() = default;

    virtual void Init() = 0;
    virtual bool IsInit() const = 0;
    virtual bool IsInstalled() const = 0;
    virtual bool IsAuthorized() const = 0;
    virtual void LogProdutcs() const = 0;
    virtual void InitiatePurchase(IAPProduct product, Sale sale) = 0;

    // Each has a text for a price that the store hasn't told.
    std::string GetProductPrice(IAPProduct product, Sale sale) const;
    std::string GetProductPriceIso(IAPProduct product, Sale sale) const;
    std::string GetProductIsoCurrencyCode(IAPProduct product, Sale sale) const;

protected:
    /// Null until the store has told its products, and for one that it doesn't know.
    virtual const StoreProduct* find_product(IAPProduct product, Sale sale) const = 0;
};

/// Holds the place of a store that the game isn't sold in.
class IAPStoreEmpty : public IAPStoreBase {
public:
    void Init() override {}
    bool IsInit() const override { return false; }
    bool IsInstalled() const override { return false; }
    bool IsAuthorized() const override { return false; }
    void LogProdutcs() const override {}
    void InitiatePurchase(IAPProduct, Sale) override {}

private:
    const StoreProduct* find_product(IAPProduct, Sale) const override { return nullptr; }
};

/// What the stores have in common that sell the catalogue through a `platform::Shop`.
class IAPShopStore : public IAPStoreBase {
public:
    /// How the store spells the catalogue.
    struct Naming {
        std::string_view store;
        std::string Key::*key;
        bool (IAPProductSettings::*has_key)(std::string_view) const;
    };

    bool IsInit() const override { return is_init; }
    void LogProdutcs() const override;

protected:
    /// The handler may be set later. Both outlive the store.
    IAPShopStore(Naming own_naming, const Catalogue& products, const OnProductPurchase& handler)
        : callback(handler), naming(own_naming), catalogue(products) {}

    /// Every product at every price.
    std::vector<StoreProduct> wanted_products() const;
    const std::string& id_of(IAPProduct product, Sale sale) const;
    /// Unknown when the catalogue doesn't have it.
    IAPProduct product_of(std::string_view id) const;
    const StoreProduct* find_product(IAPProduct product, Sale sale) const override;
    const StoreProduct* find_fetched(std::string_view id) const;

    /// Tells the handler of a payment. True when the player has his goods and they are saved.
    bool deliver(const StoreProduct* store_product, IAPProduct product, const std::string& order) const;
    void report_failure(const StoreProduct* store_product, IAPProduct product,
                        const platform::ShopError& error) const;

    const OnProductPurchase& callback;
    bool is_init = false;
    std::vector<StoreProduct> fetched_products;

private:
    Naming naming;
    const Catalogue& catalogue;
};

/// Its word in the enumeration.
std::string ProductName(IAPProduct product);

}  // namespace IAP
