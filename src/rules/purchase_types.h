#pragma once

#include <cstdint>
#include <string_view>

namespace platform {
struct ShopProduct;
}

/// The words of buying with money: where, what, and how it ended.
namespace IAP {

enum class StoreType : std::int32_t { Unknown = -1, Google, RuStore, Huawei, Samsung, Count };
enum class IAPProduct : std::int32_t {
    Unknown = -1,
    StarterPack,
    AdDisable,
    DiamondsTier1,
    DiamondsTier2,
    DiamondsTier3,
    EarlyBirdPack,
    PotionsPack,
    ZizurezPack,
    GoldTier1,
    GoldTier2,
    NumProdutcs,
};
enum class Sale : std::int32_t { NoSale, Sale30, Sale50, Count };
enum class PurchaseResult : std::int32_t { Done, Fail };

/// The store's own object for a purchase; may be null.
using StoreProduct = platform::ShopProduct;

/// Only "Google" and "RuStore" can be chosen; anything else is Unknown.
constexpr StoreType GetStoreType(std::string_view text) {
    if (text == "Google") return StoreType::Google;
    if (text == "RuStore") return StoreType::RuStore;
    return StoreType::Unknown;
}

}  // namespace IAP
