#include "services/iap.h"

#include <utility>

namespace IAP {
namespace {

struct State {
    StoreType current_store = StoreType::Google;
    OnProductPurchase on_product_purchase;
};
State state;

}  // namespace

void Reset() {
    state = {};
}

void SetOnProductPurchaseCallback(OnProductPurchase handler) {
    state.on_product_purchase = std::move(handler);
}

StoreType CurrentStoreType() {
    return state.current_store;
}

void SetCurrentStoreType(StoreType store) {
    state.current_store = store == StoreType::Unknown ? StoreType::Google : store;
}

StoreType GetStoreType(std::string_view text) {
    if (text == "Google") return StoreType::Google;
    if (text == "RuStore") return StoreType::RuStore;
    return StoreType::Unknown;
}

}  // namespace IAP
