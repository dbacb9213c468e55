#include "gui/widgets/slots/gui_price.h"

#include <string>

#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"

void GUIPrice::Describe(engine::Fields& fields) {
    fields("priceIcon", priceIcon);
    fields("priceText", priceText);
}

void GUIPrice::SetPrice(const Price& price) {
    const GUICurrencySettings look = GameGUIBase::GetGUICurrencySettings(price.currency);
    GUIParts::SetText(priceText, std::to_string(price.value), look.color);
    GUIParts::SetSprite(priceIcon, look.sprite);
}

void GUIPrice::ShowLack(bool is_lacking) {
    if (is_lacking && priceText) priceText->SetColor(GameGUIBase::BadColor());
}

void GUIPrice::set_shown(bool shown) {
    GUIParts::SetActive(priceIcon, shown);
    GUIParts::SetActive(priceText, shown);
}

void GUICraftPrice::Describe(engine::Fields& fields) {
    fields("gold", gold);
    fields("diamonds", diamonds);
}

void GUICraftPrice::SetPrice(std::uint64_t gold_amount, std::uint64_t diamonds_amount) {
    gold.SetPrice({gold_amount, CurrencyType::Gold});
    gold.set_shown(gold_amount != 0);
    diamonds.SetPrice({diamonds_amount, CurrencyType::Diamond});
    diamonds.set_shown(diamonds_amount != 0);
}

void GUICraftPrice::ShowLack(bool lacks_gold, bool lacks_diamonds) {
    gold.ShowLack(lacks_gold);
    diamonds.ShowLack(lacks_diamonds);
}

void GUICraftPrice::Show() {
    gold.Show();
    diamonds.Show();
}

void GUICraftPrice::Hide() {
    gold.Hide();
    diamonds.Hide();
}
