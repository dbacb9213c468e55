#pragma once

#include <cstdint>

#include "rules/price.h"

class EffectDataList;

/// What single items cost, from the price that the data give for their kind. Things without a level cost just
/// that.
namespace ItemPrices {

/// Of a gem, or of something to wear before its effects count. Diamond prices are the same at all levels.
Price LevelPrice(const Price& base, std::uint64_t level);
/// Of something to wear or to hold.
Price DressPrice(const Price& base, std::uint64_t level, const EffectDataList& effects);
/// What a store pays for something that it would sell for this.
Price SellPrice(const Price& buy_price);

}  // namespace ItemPrices
