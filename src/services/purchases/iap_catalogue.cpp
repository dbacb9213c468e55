#include "services/purchases/iap_catalogue.h"

#include <algorithm>

namespace IAP {

IAPProductSettings::IAPProductSettings(std::string_view name, platform::ProductType product_type)
    : type(product_type) {
    const std::string id = "com.marrowgleam.cwf." + std::string(name);
    // The dot is no slip: the store knows this one product by it.
    const char* const ru_store_sale_30 = name == "starter_pack" ? ".sale_30" : "_sale_30";
    keys = {Key{id, id}, Key{id + "_sale_30", id + ru_store_sale_30}, Key{id + "_sale_50", id + "_sale_50"}};
}

bool IAPProductSettings::HasKey(std::string_view id) const {
    return std::ranges::find(keys, id, &Key::Main) != keys.end();
}

bool IAPProductSettings::HasRuStoreKey(std::string_view id) const {
    return std::ranges::find(keys, id, &Key::RuStoreKey) != keys.end();
}

Catalogue MakeCatalogue() {
    using enum platform::ProductType;
    return {{
        {"starter_pack", NonConsumable},
        {"ad_disable", NonConsumable},
        {"diamonds_tier_1", Consumable},
        {"diamonds_tier_2", Consumable},
        {"diamonds_tier_3", Consumable},
        {"early_bird_pack", NonConsumable},
        {"potions_pack", Consumable},
        {"zizurez_pack", NonConsumable},
        {"gold_tier_1", Consumable},
        {"gold_tier_2", Consumable},
    }};
}

}  // namespace IAP
