#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "core/texts/ranges.h"
#include "items/item_data.h"
#include "items/item_query.h"

/// What a quest, a snowman or a chest may give: queries with the number of items for each.
class QueryList {
public:
    struct QueryListItem {
        ItemQuery Query;
        std::int32_t Count = 1;
    };

    /// Appends the element's children "Query".
    void Load(const XmlNode& element);
    bool IsEmpty() const { return queries.empty(); }

    /// For one query, by their chances. `levels` only choose among the kinds of items that match; the item
    /// has any level of its kind. Nothing when no item matches.
    std::optional<CountedItemData> GetRandomItem(const RangeUlong& levels) const;
    /// Appends one for each query.
    void GetAllItems(const RangeUlong& levels, std::vector<CountedItemData>& items) const;

private:
    std::vector<QueryListItem> queries;
    std::vector<float> chances;  // one for each query
};
