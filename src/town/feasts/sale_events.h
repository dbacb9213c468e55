#pragma once

#include <string_view>
#include <vector>

#include "rules/purchase_types.h"
#include "town/feasts/holiday_event.h"

namespace SeasonsAndHolidaysManager {

/// All that is sold for money is cheaper. A quest leads to the offers, and the trader tells of them once.
class StoreSaleEvent : public HolidayEvent {
public:
    StoreSaleEvent(HolidayEventType type, Dates when, std::string_view trader_text_key)
        : HolidayEvent(type, when), sale_text_key(trader_text_key) {}

    void StartEvent() override;
    void EndEvent() override;
    void Init() override;
    bool ShowSpecialBuildingWindow(BuildingType building) override;
    void SetDefaultValues() override;

protected:
    bool is_sales_start_shown = false;

private:
    std::string_view sale_text_key;
};

/// The first week of June 2026.
class NewBuildSaleEvent : public StoreSaleEvent {
public:
    NewBuildSaleEvent();

    bool IsHolidayCanStart() const override;
    using HolidayEvent::Load;
    void Save(BinaryUnit& unit) const override;
    bool Load(BinaryUnit& unit) override;
};

/// Only some products are cheaper, and nobody tells of it.
class SomeProductsSaleEvent : public HolidayEvent {
public:
    SomeProductsSaleEvent(HolidayEventType type, Dates when, IAP::Sale variant,
                          std::vector<IAP::IAPProduct> products);

    bool IsHolidayCanStart() const override;
    void Init() override { set_sale(sale); }
    void EndEvent() override;
    void SetDefaultValues() override;

private:
    void set_sale(IAP::Sale variant) const;

    IAP::Sale sale;
    std::vector<IAP::IAPProduct> sale_products;
};

}  // namespace SeasonsAndHolidaysManager
