/*
 * Turns queries from the data into actual items, either one drawn by chance or one for each query.
 * Both ways share the same step: choose a matching kind, then draw a level and a quality for it,
 * and add the query's count.
 */
#include "items/query_list.h"

#include "core/math/game_random.h"
#include "core/texts/xml_extensions.h"
#include "items/items_manager.h"

namespace {

std::optional<CountedItemData> create_item(const QueryList::QueryListItem& entry, const RangeUlong& levels) {
    const ItemInfo* const info = ItemsManager::GetRandomInfo(entry.Query, levels);
    if (!info) return {};
    // Drawn from the kind's own range: if a kind of levels 5 to 20 was chosen for 10 to 12, the
    // item may still be of level 7.
    const std::uint64_t level = info->Level().Rand();
    const ItemQuality quality = info->GetRandomQuality(entry.Query.QualityRange);
    return CountedItemData{info->CreateData(level, quality), entry.Count};
}

}  // namespace

void QueryList::Load(const XmlNode& element) {
    for (const XmlNode& child : element.children) {
        if (child.name != "Query") continue;
        queries.emplace_back().Query.Load(child);
        queries.back().Count = XmlExtensions::GetAttributeInt(child, "count", 1);
        // Added in the same pass as its query, so an index drawn from the chances is also the
        // index of the query.
        chances.push_back(XmlExtensions::GetAttributeFloat(child, "chance", 1));
    }
}

std::optional<CountedItemData> QueryList::GetRandomItem(const RangeUlong& levels) const {
    if (queries.empty()) return {};
    const int index = GameRandom::GetRandomFromChances(chances, GameRandom::Main);
    return create_item(queries[static_cast<std::size_t>(index)], levels);
}

void QueryList::GetAllItems(const RangeUlong& levels, std::vector<CountedItemData>& items) const {
    // Chances play no part here, and a query without a matching item adds nothing.
    for (const QueryListItem& entry : queries)
        if (auto item = create_item(entry, levels)) items.push_back(std::move(*item));
}
