/*
 * Fills a price from XML: the number falls back to the one already held, while a currency word
 * that can't be parsed becomes gold.
 */
#include "rules/price.h"

#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"

void Price::Load(const XmlNode& element) {
    const XmlNode* const price = XmlExtensions::Find(element, "Price");
    if (!price) return;
    value = XmlExtensions::GetAttributeUlong(*price, "value", value);
    currency = GetCurrencyType(XmlExtensions::GetAttributeString(*price, "currency"));
}

CurrencyType Price::GetCurrencyType(std::string_view text) {
    return Words::ParseAnyCase<CurrencyType>(text).value_or(CurrencyType::Gold);
}
