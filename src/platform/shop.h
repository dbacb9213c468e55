#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "events/event.h"

namespace platform {

enum class ProductType { Consumable, NonConsumable, Subscription };

struct ShopProduct {
    std::string id{};
    ProductType type = ProductType::Consumable;
    std::int64_t price = 0;    // hundredths of the currency's unit
    std::string price_text{};  // as the shop wants it shown, "4.99 EUR"
    std::string currency{};    // its three letters
};

/// The player's money for a product. A two-step purchase is settled when the game has confirmed that it gave
/// the goods, or has cancelled it; until then every start of the game finds it among the purchases.
struct Purchase {
    enum class Status { Pending, Paid, Confirmed, Cancelled };

    std::string id{}, invoice{};
    std::string product{};
    ProductType type = ProductType::Consumable;
    Status status = Status::Paid;
    bool two_step = true;
    bool test = false;  // no money has moved
    std::int64_t price = 0;
    std::string currency{};
    std::string receipt{};  // for whoever checks the purchase
};

struct ShopError {
    enum class Kind { Network, Purchase, Other };

    Kind kind = Kind::Other;
    std::string name{}, description{};
    std::string code{}, id{};    // of network errors
    std::optional<bool> test{};  // of purchase errors, if known
};

/// Empty when all went well.
using ShopFailure = std::optional<ShopError>;

/// A shop for real money. Every answer comes at the start of a later frame, or never: the player may still be
/// thinking.
class Shop {
public:
    virtual ~Shop() = default;

    enum class Connection { Open, Refused, Failed };  // refused: this player can't buy here
    virtual void Connect(std::function<void(Connection, const ShopFailure& error)> answer) = 0;
    virtual GameEvent::Event<ShopError>& ConnectionLost() = 0;

    /// Whether the shop's own program is on this device.
    virtual bool IsInstalled() const = 0;
    virtual void CheckSignIn(std::function<void(const ShopFailure& error, bool signed_in)> answer) = 0;

    /// Those of the wanted ones that the shop knows. Only `id` and `type` are read.
    virtual void FetchProducts(
        std::vector<ShopProduct> wanted,
        std::function<void(const ShopFailure& error, const std::vector<ShopProduct>&)> answer) = 0;
    virtual void FetchPurchases(
        std::function<void(const ShopFailure& error, const std::vector<Purchase>&)> answer) = 0;

    /// Asks the player to pay. Several purchases may be under way.
    virtual void Buy(const std::string& product,
                     std::function<void(const ShopFailure& error, const Purchase&)> answer) = 0;
    virtual void Confirm(const std::string& purchase,
                         std::function<void(const ShopFailure& error)> answer) = 0;
    virtual void Cancel(const std::string& purchase,
                        std::function<void(const ShopFailure& error)> answer) = 0;
};

/// Asks "Buy (test purchase)?" and takes no money. It keeps its unsettled purchases in `file`.
std::unique_ptr<Shop> MakeTestShop(std::string file);

}  // namespace platform
