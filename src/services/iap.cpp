/*
 * Holds the current store and the purchase handler in one shared state. The choice made in the
 * settings is followed only once Reset has connected to it.
 */
#include "services/iap.h"

#include <utility>

#include "save/game_settings.h"

namespace IAP {
namespace {

struct State {
    StoreType current_store = StoreType::Google;
    OnProductPurchase on_product_purchase;
    GameEvent::EventConnection store_chosen_connection;
};
State state;

}  // namespace

void Reset() {
    state.store_chosen_connection.Disconnect();
    state = {};
    // Connected after the state is cleared, or the assignment would overwrite the connection. The
    // handler is gone by then too and has to be set again.
    state.store_chosen_connection = GameSettings::EventStoreChosen().Connect(SetCurrentStoreType);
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

}  // namespace IAP
