#include "services/purchases/iap_store_ru_store.h"

#include <functional>
#include <stdexcept>
#include <utility>

#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "platform/services.h"
#include "services/purchases/purchase_validation_client.h"

namespace IAP {

/// What the log says of the second step.
struct IAPStoreRuStore::SettleLines {
    std::string confirmed, confirm_failed, cancelled, cancel_failed;
};

namespace {

std::string ru_store_error_text(const platform::ShopError& error) {
    using enum platform::ShopError::Kind;
    const std::string name = GameLog::FromOutside(error.name),
                      description = GameLog::FromOutside(error.description);
    if (error.kind == Network)
        return "RuStore network error: " + name + " " + description +
               "\ncode: " + GameLog::FromOutside(error.code) + "\nid: " + GameLog::FromOutside(error.id);
    if (error.kind == Purchase)
        return "RuStore purchase error: " + name + " Sandbox: " +
               (!error.test   ? "null"
                : *error.test ? "True"
                              : "False");
    return "RuStore error: " + name + " : " + description;
}

void log_ru_store_failure(const std::string& prefix, const platform::ShopFailure& error) {
    GameLog::Error(prefix + ru_store_error_text(error.value_or(platform::ShopError{})));
}

bool is_left_open(const platform::Purchase& purchase) {
    return purchase.type != platform::ProductType::Subscription &&
           purchase.status == platform::Purchase::Status::Paid && purchase.two_step;
}

}  // namespace

IAPStoreRuStore::IAPStoreRuStore(const Catalogue& products, const OnProductPurchase& handler,
                                 std::function<bool()> is_main_menu_active)
    : IAPShopStore({"RuStore", &Key::RuStoreKey, &IAPProductSettings::HasRuStoreKey}, products, handler),
      is_in_main_menu(std::move(is_main_menu_active)) {}

void IAPStoreRuStore::Init() {
    client = platform::Outside().second_shop.get();
    if (client) client->Connect(std::bind_front(&IAPStoreRuStore::on_availability, this));
}

void IAPStoreRuStore::InitiatePurchase(IAPProduct product, Sale sale) {
    if (!is_init || !callback) return;
    const StoreProduct* const sold = find_product(product, sale);
    if (!sold)
        throw std::invalid_argument("IAPStoreRuStore::InitiatePurchase:Invalid product " +
                                    ProductName(product));
    client->Buy(sold->id, std::bind_front(&IAPStoreRuStore::on_purchase, this, product));
}

void IAPStoreRuStore::on_availability(platform::Shop::Connection connection,
                                      const platform::ShopFailure& error) {
    using enum platform::Shop::Connection;
    if (connection == Failed) return log_ru_store_failure("IAP::Init: ", error);
    if (connection == Refused) return log_ru_store_failure("IAP::Init:: not available: ", error);
    is_init = true;
    GameLog::Message("IAPStoreRuStore::Init: RuStore purchase availability: True");
    client->CheckSignIn(std::bind_front(&IAPStoreRuStore::on_authorization_status, this));
    client->FetchProducts(wanted_products(), std::bind_front(&IAPStoreRuStore::on_products, this));
}

void IAPStoreRuStore::on_authorization_status(const platform::ShopFailure& error, bool is_signed_in) {
    if (error) return log_ru_store_failure("IAPStoreRuStore::Init::AuthorizationStatus: ", error);
    is_authorized = is_signed_in;
    GameLog::Message(std::string("IAPStoreRuStore::Init: RuStore authorization status: ") +
                     (is_authorized ? "Authorized" : "Unauthorized"));
}

void IAPStoreRuStore::on_products(const platform::ShopFailure& error,
                                  const std::vector<StoreProduct>& products) {
    if (error) return log_ru_store_failure("IAPStoreRuStore::Init::GetProducts: ", error);
    fetched_products = products;
    if (products.empty()) return GameLog::Error("IAPStoreRuStore::Init: RuStore null products");
    client->FetchPurchases(std::bind_front(&IAPStoreRuStore::on_left_over_purchases, this));
}

void IAPStoreRuStore::on_left_over_purchases(const platform::ShopFailure& error,
                                             const std::vector<platform::Purchase>& purchases) {
    if (error) return log_ru_store_failure("IAP::Init::GetProducts::GetPurchases: ", error);
    if (!callback || !is_in_main_menu()) return;
    const SettleLines lines{"RuStore: Silince confirm success ", "IAP::do_ru_store_check_purchases::Confirm",
                            "RuStore: Silence cancel two step success ",
                            "IAP::do_ru_store_check_purchases::CancelTwoStep"};
    for (const platform::Purchase& purchase : purchases) {
        const IAPProduct product = product_of(purchase.product);
        if (is_left_open(purchase) && product != IAPProduct::Unknown) settle(product, purchase, lines);
    }
}

void IAPStoreRuStore::on_purchase(IAPProduct product, const platform::ShopFailure& error,
                                  platform::Purchase purchase) {
    using enum platform::Purchase::Status;
    if (error) {
        log_ru_store_failure("IAP::InitiatePurchase::PurchaseTwoStep: " + ProductName(product), error);
        return report_failure(nullptr, product, *error);
    }
    if (purchase.status == Pending || purchase.status == Cancelled) return;  // no money, or not yet

    const StoreProduct* const sold = find_fetched(purchase.product);
    purchase.price = sold ? sold->price : 0;
    purchase.currency = sold ? sold->currency : "";
    settle(product, purchase,
           {"RuStore: Confirm success ", "IAPStoreRuStore::InitiatePurchase::Confirm",
            "RuStore: Cancel two step success ", "IAP::InitiatePurchase::CancelTwoStep"});
}

void IAPStoreRuStore::settle(IAPProduct product, const platform::Purchase& purchase,
                             const SettleLines& lines) {
    const bool is_granted = deliver(nullptr, product, purchase.id);
    if (!purchase.two_step) return;
    if (!is_granted) {
        return client->Cancel(purchase.id, [product, lines](const platform::ShopFailure& error) {
            if (error) return log_ru_store_failure(lines.cancel_failed, error);
            GameLog::Message(lines.cancelled + ProductName(product));
        });
    }
    client->Confirm(purchase.id, [product, purchase, lines](const platform::ShopFailure& error) {
        if (error) return log_ru_store_failure(lines.confirm_failed, error);
        GameLog::Message(lines.confirmed + ProductName(product));
        PurchaseValidationClient::EnqueueRuStore(purchase.invoice, purchase.id, purchase.product,
                                                 purchase.price, purchase.currency, purchase.test);
    });
}

}  // namespace IAP
