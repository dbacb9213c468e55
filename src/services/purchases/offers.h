#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "core/texts/ranges.h"
#include "items/item_data.h"
#include "items/item_query.h"
#include "rules/price.h"
#include "rules/purchase_types.h"

/// The entries of the document "IAPStore".
namespace IAPStore {

/// Gold or diamonds for money.
struct CurrencyIAP {
    CurrencyType currency = CurrencyType::Gold;
    std::int32_t count = 1;
    IAP::IAPProduct product = IAP::IAPProduct::Unknown;

    void Load(const XmlNode& element);
};

/// One entry of a pack of items. It keeps the item that it has drawn, so the player gets what he was shown.
class ItemPackItem {
public:
    void Load(const XmlNode& element);
    /// At its lowest level, whoever the hero is. Without an item when none fits; the miss is logged.
    const CountedItemData& Item();
    void ClearItem() { item = {}; }

private:
    ItemQuery query;
    std::int32_t count = 1;
    CountedItemData item;
};

/// One prize of the lucky draw.
class QueryItem {
public:
    void Load(const XmlNode& element);
    /// One for these levels, or else the nearest; null when nothing fits the query.
    const ItemInfo* GetItem(const RangeUlong& levels) const;

    const ItemQualityRange& QualityRange() const { return query.QualityRange; }
    std::int32_t Count() const { return count; }
    float Chance() const { return chance; }
    std::string Title() const;
    std::string Info() const;

private:
    ItemQuery query;
    std::int32_t count = 1;
    float chance = 0;
    std::string title_key, info_key;
};

}  // namespace IAPStore
