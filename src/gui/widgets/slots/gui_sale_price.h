#pragma once

#include "engine/interface/text.h"
#include "rules/purchase_types.h"

/// The parts of an offer that tell what it costs in money. Each may be absent.
struct GUISalePrice {
    engine::Ref<engine::Text> priceText;
    engine::Ref<engine::SceneObject> salesObject;  // on during a sale; the other two lie in it
    engine::Ref<engine::Text> saleText, oldPriceText;

    void Show(IAP::IAPProduct product) const;
};
