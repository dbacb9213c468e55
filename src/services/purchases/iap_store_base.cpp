#include "services/purchases/iap_store_base.h"

#include <algorithm>

#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "core/texts/localization.h"
#include "engine/base/enum_words.h"
#include "services/purchases/price_text.h"

namespace IAP {
namespace {

std::string price_unavailable() {
    return Localization::Translated("iap.price.unavailable");
}

}  // namespace

std::string IAPStoreBase::GetProductPrice(IAPProduct product, Sale sale) const {
    const StoreProduct* const sold = find_product(product, sale);
    return sold ? PriceText(sold->price) : price_unavailable();
}

std::string IAPStoreBase::GetProductPriceIso(IAPProduct product, Sale sale) const {
    const StoreProduct* const sold = find_product(product, sale);
    if (!sold) return price_unavailable();
    return sold->price_text.empty() ? PriceText(sold->price) + " " + sold->currency : sold->price_text;
}

std::string IAPStoreBase::GetProductIsoCurrencyCode(IAPProduct product, Sale sale) const {
    const StoreProduct* const sold = find_product(product, sale);
    return sold ? sold->currency : std::string(kCurrencyCodeUnknown);
}

void IAPShopStore::LogProdutcs() const {
    for (const Sale sale : {Sale::NoSale, Sale::Sale30}) {
        for (std::size_t i = 0; i < catalogue.size(); ++i) {
            const auto product = static_cast<IAPProduct>(i);
            GameLog::Message(id_of(product, sale) + ": " + std::string(naming.store) +
                             " price = " + GetProductPrice(product, sale) +
                             ", code = " + GameLog::FromOutside(GetProductIsoCurrencyCode(product, sale)) +
                             ", iso" + GameLog::FromOutside(GetProductPriceIso(product, sale)));
        }
    }
}

std::vector<StoreProduct> IAPShopStore::wanted_products() const {
    std::vector<StoreProduct> wanted;
    for (const IAPProductSettings& product : catalogue)
        for (const Key& key : product.Keys())
            wanted.push_back({.id = key.*naming.key, .type = product.Type()});
    return wanted;
}

const std::string& IAPShopStore::id_of(IAPProduct product, Sale sale) const {
    return catalogue.at(static_cast<std::size_t>(product)).GetKey(sale).*naming.key;
}

IAPProduct IAPShopStore::product_of(std::string_view id) const {
    for (std::size_t i = 0; i < catalogue.size(); ++i)
        if ((catalogue[i].*naming.has_key)(id)) return static_cast<IAPProduct>(i);
    return IAPProduct::Unknown;
}

const StoreProduct* IAPShopStore::find_product(IAPProduct product, Sale sale) const {
    return IsInCatalogue(product) ? find_fetched(id_of(product, sale)) : nullptr;
}

const StoreProduct* IAPShopStore::find_fetched(std::string_view id) const {
    const auto found = std::ranges::find(fetched_products, id, &StoreProduct::id);
    return found == fetched_products.end() ? nullptr : &*found;
}

bool IAPShopStore::deliver(const StoreProduct* store_product, IAPProduct product,
                           const std::string& order) const {
    const bool is_refused = callback(store_product, PurchaseResult::Done, product, "", order);
    return !is_refused;
}

void IAPShopStore::report_failure(const StoreProduct* store_product, IAPProduct product,
                                  const platform::ShopError& error) const {
    callback(store_product, PurchaseResult::Fail, product, error.name + " " + error.description, "");
}

std::string ProductName(IAPProduct product) {
    return std::string(engine::EnumText(product));
}

}  // namespace IAP
