#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "core/save/binary_unit.h"
#include "events/event.h"
#include "services/purchases/offers.h"

class Inventory;

/// What the trader offers for money, from the document "IAPStore", and his lucky draw, the cat in the bag.
/// Only the draws that are used up are saved.
namespace IAPStore {

enum class ItemPackType : std::int32_t { Starter, EarlyBird, Potions, Zizurez };

void Reset();
/// Adds to what is there.
void Load(const XmlNode& root);
void Update();

int NumCurrencyIAPs();
const CurrencyIAP& GetCurrencyIAP(int index);
/// The first pack sold as this product, or null.
const CurrencyIAP* GetCurrencyIAP(IAP::IAPProduct product);

int NumItemPackQueries(ItemPackType pack);
/// What the next purchase gives. Without an item when none fits the entry.
CountedItemData GetItemPackItem(int index, ItemPackType pack);
/// All of them that have an item.
std::vector<CountedItemData> GetItemPackItems(ItemPackType pack);
/// Puts these into the inventory and appends them to the list. The next pack is drawn anew.
void GetItemPack(ItemPackType pack, Inventory& inventory, std::vector<CountedItemData>& given);

/// The lines that tell what ending forced ads means, translated.
int NumAdsOffInfos();
std::string GetAdsOffInfo(int index);

/// The prizes of the draw, the likeliest first.
int NumCatInBagQueries();
std::pair<std::string, float> GetCatInBagTitleChance(int index);
std::int32_t CatInBagMaxAttempts();
std::int32_t CatInBagAttempts();      // left
std::int64_t TimeBeforeCatRefresh();  // in the clock's ticks
/// Uses an attempt, gives the player a prize for his level and saves. Without an item when none fits.
CountedItemData OpenCatInBag();
/// All attempts are back, for one whole period.
void ResetCatInBagTimer();

/// The attempts or the time of the next ones.
GameEvent::Event<>& EventChanged();
GameEvent::Event<>& EventCatInBagOpen();

void SaveData(BinaryUnit& unit);
bool LoadData(BinaryUnit& unit);
/// For a new game.
void ClearData();

}  // namespace IAPStore
