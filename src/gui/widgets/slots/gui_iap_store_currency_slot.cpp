#include "gui/widgets/slots/gui_iap_store_currency_slot.h"

#include <string>

#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "services/purchases/iap.h"

void GUIIAPStoreCurrencySlot::Describe(engine::Fields& fields) {
    GUISlotButton::Describe(fields);
    fields("currencyIcon", currencyIcon);
    fields("diamondsSprite", diamondsSprite);
    fields("goldSprite", goldSprite);
    fields("countText", countText);
    fields("priceText", priceText);
    fields("salesObject", salesObject);
    fields("saleText", saleText);
    fields("oldPriceText", oldPriceText);
}

void GUIIAPStoreCurrencySlot::Set(const IAPStore::CurrencyIAP& pack) {
    product = pack.product;
    GUIParts::SetText(countText, "x" + std::to_string(pack.count),
                      GameGUIBase::GetGUICurrencySettings(pack.currency).color);
    GUIParts::SetSprite(currencyIcon, pack.currency == CurrencyType::Diamond ? diamondsSprite : goldSprite);
    GUIParts::SetText(priceText, IAP::GetProductPriceIso(product));

    const IAP::Sale sale = IAP::GetSale(product);
    GUIParts::SetActive(salesObject, sale != IAP::Sale::NoSale);
    if (sale == IAP::Sale::NoSale) return;
    GUIParts::SetText(saleText, sale == IAP::Sale::Sale30 ? "-30%" : "-50%");
    GUIParts::SetText(oldPriceText, IAP::GetBaseProductPriceIso(product));
    if (oldPriceText) oldPriceText->SetStrikeThrough(true);
}
