#include "items/item_prices.h"

#include <cmath>

#include "characters/effects/effect_data_list.h"
#include "core/math/utils_math.h"
#include "engine/base/numbers.h"
#include "rules/balance/game_variables.h"

namespace ItemPrices {
namespace {

std::uint64_t whole(double value) {
    return engine::ToInteger<std::uint64_t>(value).value_or(0);
}

}  // namespace

Price LevelPrice(const Price& base, std::uint64_t level) {
    if (base.currency == CurrencyType::Diamond) return base;
    const auto& rules = GameVariables::Item;
    std::uint64_t price = base.value;
    if (level >= 2) {
        const float linear = rules.PriceSecondCoeff * static_cast<float>(price) * static_cast<float>(level);
        price = whole(std::pow(rules.PriceFirstCoeff, static_cast<double>(level)) +
                      static_cast<double>(price) + static_cast<double>(linear));
    }
    return {UtilsMath::RoundPrice(price), base.currency};
}

Price DressPrice(const Price& base, std::uint64_t level, const EffectDataList& effects) {
    const Price price = LevelPrice(base, level);
    if (price.currency == CurrencyType::Diamond) return price;
    const auto& rules = GameVariables::Item;
    float surcharge = 0;
    for (const auto& effect : effects)
        surcharge += effect->MagicType() == CharacterEffectInfo::EffectMagicType::Magic
                         ? rules.PriceMagicEffectCoeff
                         : rules.PriceSimpleEffectCoeff;
    return {UtilsMath::RoundPrice(UtilsMath::AddPercentToUlong(price.value, surcharge)), price.currency};
}

Price SellPrice(const Price& buy_price) {
    const auto& rules = GameVariables::Store;
    const double divider =
        buy_price.currency == CurrencyType::Diamond ? rules.DiamondsSellPriceDivider : rules.SellPriceDivider;
    return {UtilsMath::RoundPrice(whole(static_cast<double>(buy_price.value) / divider)), buy_price.currency};
}

}  // namespace ItemPrices
