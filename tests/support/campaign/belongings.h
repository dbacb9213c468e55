#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "items/inventory/inventory.h"

/// Looks into the hero's purse and bags.
namespace Belongings {

using Wanted = std::function<bool(const ItemData&)>;

/// The filled ones of these bags, in the order in which the town's lists show them.
std::vector<SlotIdentifier> Slots(std::initializer_list<SlotType> bags);
std::optional<SlotIdentifier> Find(SlotType bag, const Wanted& is_wanted);
std::int32_t Count(SlotType bag, const Wanted& is_wanted);
bool IsHealing(const ItemData& item);

/// Like "Short sword 12 Rare".
std::string NameOf(const ItemData& item);

/// A line for each thing, for his purse and for all that he has become.
using List = std::multiset<std::string>;
List Listed();
/// The lines that only one of them has: "-gold 12, +gold 10".
std::string Difference(const List& before, const List& after);

}  // namespace Belongings
