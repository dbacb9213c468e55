#include "gui/widgets/slots/gui_sale_price.h"

#include <string>

#include "gui/widgets/gui_parts.h"
#include "services/purchases/iap.h"

void GUISalePrice::Show(IAP::IAPProduct product) const {
    const std::string price = IAP::GetProductPriceIso(product),
                      old_price = IAP::GetBaseProductPriceIso(product);
    GUIParts::SetText(priceText, price);
    const IAP::Sale sale = IAP::GetSale(product);
    const bool is_cheaper = sale != IAP::Sale::NoSale && price != old_price;
    GUIParts::SetActive(salesObject, is_cheaper);
    if (!is_cheaper) return;
    GUIParts::SetText(saleText, sale == IAP::Sale::Sale30 ? "-30%" : "-50%");
    GUIParts::SetText(oldPriceText, old_price);
    if (oldPriceText) oldPriceText->SetStrikeThrough(true);
}
