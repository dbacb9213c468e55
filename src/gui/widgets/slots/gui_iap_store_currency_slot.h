#pragma once

#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/slots/gui_sale_price.h"
#include "gui/widgets/slots/gui_slot_button.h"
#include "services/purchases/iap_store.h"

/// A pack of gold or diamonds that money buys, with its sale.
class GUIIAPStoreCurrencySlot : public GUISlotButton {
public:
    void Set(const IAPStore::CurrencyIAP& pack);
    /// The town's front starts the purchase.
    static GameEvent::Event<IAP::IAPProduct>& EventPurchaseWanted() { return event_purchase_wanted; }

    void Describe(engine::Fields& fields) override;

private:
    void on_click() override { event_purchase_wanted.Run(product); }

    engine::Ref<engine::Image> currencyIcon;
    engine::Asset<engine::Sprite> diamondsSprite, goldSprite;
    engine::Ref<engine::Text> countText;
    GUISalePrice price;
    IAP::IAPProduct product = IAP::IAPProduct::Unknown;
    static inline GameEvent::EventInvoker<IAP::IAPProduct> event_purchase_wanted;
};
