#include "services/purchases/iap_store_google.h"

#include <functional>
#include <stdexcept>

#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "platform/services.h"
#include "services/purchases/purchase_validation_client.h"

namespace IAP {
namespace {

void log_google_failure(std::string_view where, const platform::ShopFailure& error) {
    const bool is_told = error && !error->description.empty();
    GameLog::Error("IAPStoreGoogle::" + std::string(where) + ": " +
                   (is_told ? GameLog::FromOutside(error->description) : "unknown"));
}

}  // namespace

IAPStoreGoogle::IAPStoreGoogle(const Catalogue& products, const OnProductPurchase& handler)
    : IAPShopStore({"Google", &Key::Main, &IAPProductSettings::HasKey}, products, handler) {}

void IAPStoreGoogle::Init() {
    controller = platform::Outside().main_shop.get();
    if (!controller) return;
    controller->ConnectionLost().Connect(connections, [](const platform::ShopError& error) {
        log_google_failure("on_store_disconnected", error);
    });
    connect_and_fetch();
}

void IAPStoreGoogle::InitiatePurchase(IAPProduct product, Sale sale) {
    if (!is_init) return;
    if (!IsInCatalogue(product))
        throw std::invalid_argument("IAP::IAPStoreGoogle::InitiatePurchase:Invalid product " +
                                    ProductName(product));
    const StoreProduct* const sold = find_product(product, sale);
    if (!sold)
        return GameLog::Error("IAPStoreGoogle::InitiatePurchase: product not found " + id_of(product, sale));
    controller->Buy(sold->id, [this, wanted = *sold](const platform::ShopFailure& error,
                                                     const platform::Purchase& order) {
        if (error)
            on_purchase_failed(wanted, *error);
        else if (order.status == platform::Purchase::Status::Paid)
            on_purchase_pending(order);
    });
}

void IAPStoreGoogle::connect_and_fetch() {
    controller->Connect([this](platform::Shop::Connection connection, const platform::ShopFailure& error) {
        if (connection != platform::Shop::Connection::Open)
            return log_google_failure("connect_and_fetch", error);
        controller->FetchProducts(wanted_products(),
                                  std::bind_front(&IAPStoreGoogle::on_products_fetched, this));
        controller->FetchPurchases(std::bind_front(&IAPStoreGoogle::on_purchases_fetched, this));
    });
}

void IAPStoreGoogle::on_products_fetched(const platform::ShopFailure& error,
                                         const std::vector<StoreProduct>& products) {
    if (error) return log_google_failure("on_products_fetch_failed", error);
    fetched_products = products;
    is_init = true;
}

void IAPStoreGoogle::on_purchases_fetched(const platform::ShopFailure& error,
                                          const std::vector<platform::Purchase>& purchases) {
    if (error) return log_google_failure("on_purchases_fetch_failed", error);
    for (const platform::Purchase& order : purchases)
        if (order.status == platform::Purchase::Status::Paid) on_purchase_pending(order);
}

void IAPStoreGoogle::on_purchase_pending(const platform::Purchase& order) {
    if (order.product.empty())
        return GameLog::Error("IAPStoreGoogle::on_purchase_pending: order has no product");
    if (!callback)
        return GameLog::Error("IAPStoreGoogle::on_purchase_pending: can't handle purchase " +
                              GameLog::FromOutside(order.product));

    const StoreProduct as_ordered{
        .id = order.product, .type = order.type, .price = order.price, .currency = order.currency};
    const StoreProduct* const fetched = find_fetched(order.product);
    const StoreProduct* const sold = fetched ? fetched : &as_ordered;
    if (!deliver(sold, product_of(order.product), order.id)) return;
    controller->Confirm(order.id, [](const platform::ShopFailure& error) {
        if (error) log_google_failure("on_purchase_confirm_failed", error);
    });
    PurchaseValidationClient::EnqueueGoogle(sold, order.receipt);
}

void IAPStoreGoogle::on_purchase_failed(const StoreProduct& store_product, const platform::ShopError& error) {
    if (!callback) return GameLog::Error("on_purchase_failed: can't handle purchase failing");
    report_failure(&store_product, product_of(store_product.id), error);
}

}  // namespace IAP
