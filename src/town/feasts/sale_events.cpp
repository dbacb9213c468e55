#include "town/feasts/sale_events.h"

#include <chrono>
#include <utility>

#include "core/save/saved_values.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "services/purchases/iap.h"
#include "town/quests/quest_manager.h"

namespace SeasonsAndHolidaysManager {
namespace {

constexpr std::string_view kOpenStoreQuest = "open_iap_store";

bool are_offers_open() {
    return !GameLock::GetBuildingTabLocked(BuildingType::Store, GameLock::StoreTabs::Specials);
}

HolidayEvent::Dates new_build_dates() {
    using namespace std::chrono;
    return {engine::Clock::UtcOf(sys_days(2026y / June / 1)),
            engine::Clock::UtcOf(sys_days(2026y / June / 7))};
}

}  // namespace

void StoreSaleEvent::StartEvent() {
    SetDefaultValues();
    QuestManager::StartQuest(kOpenStoreQuest, false);
    PlayerProfile::SaveQuests(false);
    HolidayEvent::StartEvent();
}

void StoreSaleEvent::EndEvent() {
    HolidayEvent::EndEvent();
    QuestManager::ClearQuestState(kOpenStoreQuest);
    IAP::SetGlobalSale(IAP::Sale::NoSale);
    PlayerProfile::SaveQuests(false);
}

void StoreSaleEvent::Init() {
    IAP::SetGlobalSale(IAP::Sale::Sale30);
}

bool StoreSaleEvent::ShowSpecialBuildingWindow(BuildingType building) {
    if (building != BuildingType::Store || std::exchange(is_sales_start_shown, true)) return false;
    GameGUIBase::ShowTownerWindow(sale_text_key, TownerImageMode::BuildingPerson, TownerMode::IAP, building);
    PlayerProfile::SaveHolidays(true);
    return true;
}

void StoreSaleEvent::SetDefaultValues() {
    if (is_active) IAP::SetGlobalSale(IAP::Sale::NoSale);
    is_active = is_sales_start_shown = false;
}

NewBuildSaleEvent::NewBuildSaleEvent()
    : StoreSaleEvent(HolidayEventType::NewBuildSale, new_build_dates(), "event.store.sale") {}

bool NewBuildSaleEvent::IsHolidayCanStart() const {
    return are_offers_open();
}

void NewBuildSaleEvent::Save(BinaryUnit& unit) const {
    SaveWriter(unit.Stream())(is_active, is_sales_start_shown);
}

bool NewBuildSaleEvent::Load(BinaryUnit& unit) {
    return SaveReader(unit.Stream())(is_active, is_sales_start_shown);
}

SomeProductsSaleEvent::SomeProductsSaleEvent(HolidayEventType type, Dates when, IAP::Sale variant,
                                             std::vector<IAP::IAPProduct> products)
    : HolidayEvent(type, when), sale(variant), sale_products(std::move(products)) {}

bool SomeProductsSaleEvent::IsHolidayCanStart() const {
    return are_offers_open();
}

void SomeProductsSaleEvent::EndEvent() {
    HolidayEvent::EndEvent();
    set_sale(IAP::Sale::NoSale);
}

void SomeProductsSaleEvent::SetDefaultValues() {
    if (is_active) EndEvent();
}

void SomeProductsSaleEvent::set_sale(IAP::Sale variant) const {
    for (const IAP::IAPProduct product : sale_products) IAP::SetSale(product, variant);
}

}  // namespace SeasonsAndHolidaysManager
