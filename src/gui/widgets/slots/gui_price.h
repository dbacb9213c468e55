#pragma once

#include <cstdint>

#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "rules/price.h"

/// An amount with the icon and the colour of its currency.
class GUIPrice {
public:
    void SetPrice(const Price& price);
    /// After `SetPrice`: red when the player can't pay it.
    void ShowLack(bool is_lacking);
    void Show() { set_shown(true); }
    void Hide() { set_shown(false); }
    void Describe(engine::Fields& fields);

private:
    friend class GUICraftPrice;
    void set_shown(bool shown);

    engine::Ref<engine::Image> priceIcon;
    engine::Ref<engine::Text> priceText;
};

/// What the smith asks: gold and diamonds side by side, of which only those show that he wants.
class GUICraftPrice {
public:
    void SetPrice(std::uint64_t gold_amount, std::uint64_t diamonds_amount);
    void ShowLack(bool lacks_gold, bool lacks_diamonds);
    void Show();
    void Hide();
    void Describe(engine::Fields& fields);

private:
    GUIPrice gold, diamonds;
};
