#include "services/purchases/offers.h"

#include <algorithm>
#include <cmath>

#include "core/files/game_log.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"
#include "items/items_manager.h"
#include "services/purchases/iap.h"

namespace IAPStore {
namespace {

/// No offer takes anything away.
std::int32_t offered_count(const XmlNode& element) {
    return std::max(XmlExtensions::GetAttributeInt(element, "count", 1), 1);
}

}  // namespace

void CurrencyIAP::Load(const XmlNode& element) {
    currency = Price::GetCurrencyType(XmlExtensions::GetAttributeString(element, "currency"));
    count = offered_count(element);
    product = IAP::GetProductFromString(XmlExtensions::GetAttributeString(element, "storeKey"));
}

void ItemPackItem::Load(const XmlNode& element) {
    query.Load(element);
    count = offered_count(element);
}

const CountedItemData& ItemPackItem::Item() {
    if (item.Item) return item;
    if (const ItemInfo* const info = ItemsManager::GetRandomInfo(query))
        item = {info->CreateData(info->Level().Min, info->GetRandomQuality(query.QualityRange)), count};
    else
        GameLog::Warning("Can't find item pack item! Query: " + query.ToString());
    return item;
}

void QueryItem::Load(const XmlNode& element) {
    query.Load(element);
    count = offered_count(element);
    chance = XmlExtensions::GetAttributeFloat(element, "chance");
    if (!std::isfinite(chance) || chance < 0) chance = 0;
    title_key = XmlExtensions::GetAttributeString(element, "title");
    info_key = XmlExtensions::GetAttributeString(element, "info");
}

const ItemInfo* QueryItem::GetItem(const RangeUlong& levels) const {
    return ItemsManager::GetRandomInfo(query, levels);
}

std::string QueryItem::Title() const {
    return Localization::Translated(title_key);
}

std::string QueryItem::Info() const {
    return Localization::Translated(info_key);
}

}  // namespace IAPStore
