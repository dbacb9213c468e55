#pragma once

#include <cstdint>
#include <vector>

#include "events/event.h"
#include "items/item_data.h"
#include "rules/price.h"
#include "services/purchases/iap.h"

class Inventory;

/// The packs that money buys, and the lottery.
/// Placeholder: it knows only the currency packs that somebody adds; the item packs are empty.
namespace IAPStore {

enum class ItemPackType : std::int32_t { Starter, EarlyBird, Potions, Zizurez };

struct CurrencyIAP {
    CurrencyType currency = CurrencyType::Gold;
    std::int32_t count = 1;
    IAP::IAPProduct product = IAP::IAPProduct::Unknown;
};

void Reset();
inline void Update() {}
void AddCurrencyIAP(const CurrencyIAP& pack);

/// The first pack sold as this product, or null.
const CurrencyIAP* GetCurrencyIAP(IAP::IAPProduct product);
/// Puts all items of the pack into the inventory and appends them to the list.
inline void GetItemPack(ItemPackType, Inventory&, std::vector<CountedItemData>&) {}
/// For a new game.
inline void ClearData() {}

inline GameEvent::Event<>& EventCatInBagOpen() {
    static GameEvent::EventInvoker<> event;
    return event;
}

}  // namespace IAPStore
