#pragma once

#include <cstdint>
#include <string>

class DressItemInfo;

// An item's numbers as its panel and the smith write them.

/// "Level: 7"
std::string LevelText(std::uint64_t level);
/// Damage, block or armour of such an item at a level; jewellery has none of them.
std::string MainValueText(const DressItemInfo& info, std::uint64_t level);
