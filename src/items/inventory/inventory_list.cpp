/*
 * Turns an XML recipe into new items. Loading builds a tree in which an entry is either a query
 * for items or a nested list to choose from. Both ways to get items go through generate, which
 * rolls chance and count for each top-level entry, lets draw pick a kind and a quality, and makes
 * the item from them. GetItems hands the stacks over, while AddToInventory also puts on what is to
 * be worn. Within a nested list only the chance of an entry counts, as a weight; count, dress,
 * mark and level settings are taken from the top-level entry.
 */
#include "items/inventory/inventory_list.h"

#include <limits>

#include "core/assets/asset_load_exception.h"
#include "core/math/game_random.h"
#include "core/texts/xml_extensions.h"
#include "items/inventory/inventory.h"
#include "items/items_manager.h"

using namespace XmlExtensions;

InventoryList::Entry::Entry(const XmlNode& element)
    : chance(GetAttributeFloat(element, "chance", 1)),
      count_range(GetAttributeRangeInt(element, "count_range", {1, 1})),
      need_dress(GetAttributeBool(element, "need_dress")),
      is_marked(GetAttributeBool(element, "is_marked")),
      ignore_level(GetAttributeBool(element, "ignore_level")) {
    if (element.name == "Item")
        item_query.emplace().Load(element);
    else
        items = load_entries(element);
}

std::vector<InventoryList::Entry> InventoryList::load_entries(const XmlNode& element) {
    std::vector<Entry> entries;
    // Elements with another name are skipped without an error. An ItemList comes back here through
    // the Entry constructor, so lists can be nested.
    for (const XmlNode& child : element.children)
        if (child.name == "Item" || child.name == "ItemList") entries.emplace_back(child);
    return entries;
}

void InventoryList::Load(const XmlNode& element) {
    if (element.name != "InventoryList")
        throw AssetLoadException("InventoryList::Load: can't load list, wrong xml tag name: " + element.name);
    name = GetAttributeString(element, "name");
    if (name.empty()) throw AssetLoadException("InventoryList::Load: can't load list, empty list name");
    items = load_entries(element);
}

// When true, one draw serves the whole count. A list with a single entry passes the question on to
// it; an empty list, or one with several entries, is drawn anew for each item.
bool InventoryList::Entry::generate_stack() const {
    if (!item_query) return items.size() == 1 && items.front().generate_stack();
    return item_query->Id != 0 || item_query->ContainsType(ItemType::Gold) ||
           item_query->ContainsType(ItemType::Diamond);
}

const ItemInfo* InventoryList::Entry::draw(const RangeUlong& levels, ItemQuality& quality) const {
    if (item_query) {
        const ItemInfo* const info = ItemsManager::GetRandomInfo(*item_query, levels);
        if (info) quality = info->GetRandomQuality(item_query->QualityRange);
        return info;
    }
    struct Choice {
        const ItemInfo* info;
        ItemQuality quality;
    };
    std::vector<Choice> choices;
    std::vector<float> chances;
    // Every child is drawn before one is chosen, so a child that finds nothing doesn't take part.
    // With weights 2 and 1 the first wins two times in three; if it has no match, the second is
    // certain. Both vectors grow together, as the index drawn from `chances` is used for
    // `choices`.
    for (const Entry& item : items) {
        Choice choice{};
        choice.info = item.draw(levels, choice.quality);
        if (!choice.info) continue;
        choices.push_back(choice);
        chances.push_back(item.chance);
    }
    if (choices.empty()) return nullptr;
    const Choice& chosen =
        choices[static_cast<std::size_t>(GameRandom::GetRandomFromChances(chances, GameRandom::Main))];
    quality = chosen.quality;
    return chosen.info;
}

std::vector<InventoryList::Drawn> InventoryList::generate(const RangeUlong& levels) const {
    // Gems and kinds without a level are made at level 1. With ignore_level the kind's own range
    // need not meet `levels`, so there is no intersection to draw from and `levels` alone decides.
    const auto draw_level = [&](const ItemInfo& info, bool ignore_level) -> std::uint64_t {
        if (!info.HasLevel() || info.ItemType() == ItemType::Gem) return 1;
        return ignore_level ? levels.Rand() : levels.RandIntersect(info.Level());
    };
    constexpr RangeUlong all_levels{1, std::numeric_limits<std::uint64_t>::max()};

    std::vector<Drawn> drawn;
    for (const Entry& entry : items) {
        if (!GameRandom::CheckChance(entry.chance, GameRandom::Main)) continue;
        const std::int32_t count = entry.count_range.Rand();
        for (std::int32_t left = count; left > 0;) {
            ItemQuality quality{};
            const ItemInfo* const info = entry.draw(entry.ignore_level ? all_levels : levels, quality);
            // Each thing to wear is one of its own, with its own gems.
            const std::int32_t stack_size =
                entry.generate_stack() && !(info && info->IsDressItem()) ? left : 1;
            // Counted down before the check for a miss, or an entry without a match would loop
            // forever. For a count of 3, a query by Id gives one stack of 3, a query for any
            // potion gives up to three stacks of 1, and clothes give three single pieces even by
            // Id.
            left -= stack_size;
            if (!info) continue;
            auto item = info->CreateData(draw_level(*info, entry.ignore_level), quality);
            item->SetMarked(entry.is_marked);
            drawn.push_back({{std::move(item), stack_size}, entry.need_dress});
        }
    }
    return drawn;
}

std::vector<CountedItemData> InventoryList::GetItems(const RangeUlong& levels) const {
    std::vector<CountedItemData> stacks;
    for (Drawn& drawn : generate(levels)) stacks.push_back(std::move(drawn.stack));
    return stacks;
}

void InventoryList::AddToInventory(Inventory& inventory, const RangeUlong& levels) const {
    for (const auto& [stack, need_dress] : generate(levels)) {
        // Clothes come from generate in stacks of 1, so for a worn piece 1 - 1 = 0 go into the bag
        // and the same object doesn't end up in both places.
        const bool is_worn = need_dress && stack.Item->IsDressItem();
        if (is_worn) inventory.AddClothes(stack.Item);
        inventory.AddInventoryItems(stack.Item, is_worn ? stack.Count - 1 : stack.Count);
    }
}
