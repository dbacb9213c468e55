#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>

#include "platform/shop.h"
#include "rules/purchase_types.h"

/// The products as the stores know them. To a store, each price of a product is a product of its own.
namespace IAP {

/// The identifiers of one product at one price.
struct Key {
    std::string Main;  // also Google's
    std::string RuStoreKey;
};

class IAPProductSettings {
public:
    IAPProductSettings(std::string_view name, platform::ProductType product_type);

    const Key& GetKey(Sale at) const { return keys.at(static_cast<std::size_t>(at)); }
    std::span<const Key> Keys() const { return keys; }
    // At any of its prices.
    bool HasKey(std::string_view id) const;
    bool HasRuStoreKey(std::string_view id) const;

    platform::ProductType Type() const { return type; }
    Sale ProductSale() const { return sale; }
    void SetSale(Sale own) { sale = own; }

private:
    std::array<Key, static_cast<std::size_t>(Sale::Count)> keys;
    platform::ProductType type;
    Sale sale = Sale::NoSale;
};

/// In the order of `IAPProduct`.
using Catalogue = std::array<IAPProductSettings, static_cast<std::size_t>(IAPProduct::NumProdutcs)>;
Catalogue MakeCatalogue();

constexpr bool IsInCatalogue(IAPProduct product) {
    return product > IAPProduct::Unknown && product < IAPProduct::NumProdutcs;
}

}  // namespace IAP
