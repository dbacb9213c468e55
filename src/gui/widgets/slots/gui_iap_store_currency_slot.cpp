/*
 * Shows a pack's count, picture and price, and keeps its product. The click passes on the product
 * stored by the last filling, so it matches what the slot shows.
 */
#include "gui/widgets/slots/gui_iap_store_currency_slot.h"

#include <string>

#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"

void GUIIAPStoreCurrencySlot::Describe(engine::Fields& fields) {
    GUISlotButton::Describe(fields);
    fields("currencyIcon", currencyIcon);
    fields("diamondsSprite", diamondsSprite);
    fields("goldSprite", goldSprite);
    fields("countText", countText);
    // The price's parts are listed among the slot's own fields.
    fields("priceText", price.priceText);
    fields("salesObject", price.salesObject);
    fields("saleText", price.saleText);
    fields("oldPriceText", price.oldPriceText);
}

void GUIIAPStoreCurrencySlot::Set(const IAPStore::CurrencyIAP& pack) {
    product = pack.product;
    GUIParts::SetText(countText, "x" + std::to_string(pack.count),
                      GameGUIBase::GetGUICurrencySettings(pack.currency).color);
    // Whatever is not diamonds gets the gold picture.
    GUIParts::SetSprite(currencyIcon, pack.currency == CurrencyType::Diamond ? diamondsSprite : goldSprite);
    price.Show(product);
}
