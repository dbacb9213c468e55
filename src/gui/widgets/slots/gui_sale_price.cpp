#include "gui/widgets/slots/gui_sale_price.h"

#include "gui/widgets/gui_parts.h"
#include "services/purchases/iap.h"

void GUISalePrice::Show(IAP::IAPProduct product) const {
    GUIParts::SetText(priceText, IAP::GetProductPriceIso(product));
    const IAP::Sale sale = IAP::GetSale(product);
    GUIParts::SetActive(salesObject, sale != IAP::Sale::NoSale);
    if (sale == IAP::Sale::NoSale) return;
    GUIParts::SetText(saleText, sale == IAP::Sale::Sale30 ? "-30%" : "-50%");
    GUIParts::SetText(oldPriceText, IAP::GetBaseProductPriceIso(product));
    if (oldPriceText) oldPriceText->SetStrikeThrough(true);
}
