/*
 * Sends purchases and price questions to the store that is current, out of one object for each
 * store type. The catalogue, the sales, the handler and the stores share one State. After Reset
 * the handler has to be set again before a purchase, and Init has to start the stores. Prices and
 * purchases both get their sale from GetSale, so what is shown and what is bought follow the same
 * rule.
 */
#include "services/purchases/iap.h"

#include <array>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/enum_words.h"
#include "save/game_settings.h"
#include "services/purchases/iap_catalogue.h"
#include "services/purchases/iap_store_google.h"
#include "services/purchases/iap_store_ru_store.h"

namespace IAP {
namespace {

// Has to stay where it was built: `stores` points to its own members, and a lambda holds `this`.
// That is why Reset builds a new one in place. The catalogue and the handler are declared before
// the stores, because members are built in this order and the stores receive them.
struct State {
    Catalogue products = MakeCatalogue();
    Sale global_sale = Sale::NoSale;
    StoreType current_store = StoreType::Google;
    OnProductPurchase on_product_purchase;
    bool is_started = false;
    bool (*is_main_menu_active)() = nullptr;

    IAPStoreGoogle google{products, on_product_purchase};
    // The lambda looks the function up when it is called, not when the store is built. It is null
    // until Init, so it must not be asked earlier.
    IAPStoreRuStore ru_store{products, on_product_purchase, [this] { return is_main_menu_active(); }};
    IAPStoreEmpty huawei, samsung;
    // Indexed by StoreType, so the order here must be that of the enum.
    std::array<IAPStoreBase*, static_cast<std::size_t>(StoreType::Count)> stores{&google, &ru_store, &huawei,
                                                                                 &samsung};
    GameEvent::EventConnections connections;
};
std::optional<State> state{std::in_place};

IAPStoreBase* find_store(StoreType type) {
    // A negative value becomes a huge index, so one comparison covers both ends, and a type
    // without a store gives null.
    const auto index = static_cast<std::size_t>(type);
    return index < state->stores.size() ? state->stores[index] : nullptr;
}

// The question is a pointer to a member, so the price functions share one lookup and one answer
// for a missing store.
std::string ask_current_store(std::string (IAPStoreBase::*question)(IAPProduct, Sale) const,
                              IAPProduct product, Sale sale) {
    const IAPStoreBase* const store = find_store(state->current_store);
    return store ? (store->*question)(product, sale) : std::string(kCurrencyCodeUnknown);
}

}  // namespace

void Reset() {
    state.emplace();
    GameSettings::EventStoreChosen().Connect(state->connections, SetCurrentStoreType);
}

void SetOnProductPurchaseCallback(OnProductPurchase handler) {
    state->on_product_purchase = std::move(handler);
}

void Init(bool (*is_main_menu_active)()) {
    // Only the first call since Reset counts; the argument of a later one is ignored.
    if (std::exchange(state->is_started, true)) return;
    state->is_main_menu_active = is_main_menu_active;
    // Starts all stores, not just the current one, so the player can change between them without
    // another Init. The function above must be set by then.
    for (IAPStoreBase* const store : state->stores) store->Init();
}

StoreType CurrentStoreType() {
    return state->current_store;
}

void SetCurrentStoreType(StoreType store) {
    state->current_store = store == StoreType::Unknown ? StoreType::Google : store;
}

bool IsInit() {
    return IsInit(state->current_store);
}
bool IsInit(StoreType store) {
    return find_store(store) && find_store(store)->IsInit();
}
bool IsInstalled(StoreType store) {
    return find_store(store) && find_store(store)->IsInstalled();
}
bool IsAuthorized(StoreType store) {
    return find_store(store) && find_store(store)->IsAuthorized();
}

void InitiatePurchase(IAPProduct product) {
    // Checked before the store is asked, so no purchase begins that nobody could receive. Without
    // a current store the call does nothing.
    if (!state->on_product_purchase) throw std::logic_error("on_product_purchase is null.");
    if (IAPStoreBase* const store = find_store(state->current_store))
        store->InitiatePurchase(product, GetSale(product));
}

void SetSale(IAPProduct product, Sale sale) {
    // The check guards the index; other products are passed over. Setting NoSale puts the product
    // back under the global sale.
    if (IsInCatalogue(product)) state->products[static_cast<std::size_t>(product)].SetSale(sale);
}

void SetGlobalSale(Sale sale) {
    state->global_sale = sale;
}

Sale GetSale(IAPProduct product) {
    if (!IsInCatalogue(product)) return Sale::NoSale;
    const Sale own = state->products[static_cast<std::size_t>(product)].ProductSale();
    // The product's own sale replaces the global one, even a bigger one; they never add up.
    return own != Sale::NoSale ? own : state->global_sale;
}

std::string GetProductPrice(IAPProduct product) {
    return ask_current_store(&IAPStoreBase::GetProductPrice, product, GetSale(product));
}
std::string GetProductPriceIso(IAPProduct product) {
    return ask_current_store(&IAPStoreBase::GetProductPriceIso, product, GetSale(product));
}
std::string GetBaseProductPriceIso(IAPProduct product) {
    // The same question as in GetProductPriceIso, but with NoSale, which gives the price to
    // compare a reduced one with.
    return ask_current_store(&IAPStoreBase::GetProductPriceIso, product, Sale::NoSale);
}
std::string GetProductIsoCurrencyCode(IAPProduct product) {
    return ask_current_store(&IAPStoreBase::GetProductIsoCurrencyCode, product, GetSale(product));
}

IAPProduct GetProductFromString(std::string_view text) {
    // Relies on a product's place in the catalogue being its enum value. The text must match the
    // word exactly.
    for (std::size_t i = 0; i < state->products.size(); ++i)
        if (const auto product = static_cast<IAPProduct>(i); engine::EnumText(product) == text)
            return product;
    return IAPProduct::Unknown;
}

void LogProdutcs() {
    for (const IAPStoreBase* const store : state->stores) store->LogProdutcs();
}

}  // namespace IAP
