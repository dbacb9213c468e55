#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/texts/ranges.h"
#include "items/item_data.h"
#include "items/item_query.h"

class Inventory;

/// A recipe for a set of items: each entry may give some, and chance decides which and how many.
///     <InventoryList name="bandit">
///         <ItemList need_dress="true"><Item id="1110" chance="2"/><Item id="1111"/></ItemList>
///         <Item itemType="Potion" count_range="#i:1,3" chance="0.5"/>
///     </InventoryList>
class InventoryList {
public:
    /// Throws an AssetLoadException.
    void Load(const XmlNode& element);
    const std::string& Name() const { return name; }

    // New items for these levels; the upper one is left out.
    std::vector<CountedItemData> GetItems(const RangeUlong& levels) const;
    void AddToInventory(Inventory& inventory, const RangeUlong& levels) const;

private:
    struct Entry {
        explicit Entry(const XmlNode& element);

        /// Whether all are the same item. Otherwise each is drawn for itself.
        bool generate_stack() const;
        /// Null when nothing matches.
        const ItemInfo* draw(const RangeUlong& levels, ItemQuality& quality) const;

        float chance;
        RangeInt count_range;  // the upper bound is left out
        bool need_dress, is_marked;
        bool ignore_level;  // items of all levels, but made for those that were asked for
        // One of both.
        std::optional<ItemQuery> item_query;
        std::vector<Entry> items;  // the chances are the weights of the choice
    };

    struct Drawn {
        CountedItemData stack;
        bool need_dress;
    };
    std::vector<Drawn> generate(const RangeUlong& levels) const;

    static std::vector<Entry> load_entries(const XmlNode& element);

    std::string name;
    std::vector<Entry> items;
};
