#include <algorithm>

#include "items/inventory/clothes_slots.h"
#include "support/campaign/belongings.h"
#include "support/campaign/errands.h"
#include "support/hero.h"
#include "support/screen.h"
#include "town/stores/stores_manager.h"

using Hero::Bags;
using StoresManager::StoreType;

namespace {

constexpr std::string_view kShelf = "StoreTab/SlotsContainer";
constexpr std::int32_t kLeastMaterial = 6;
constexpr float kGainWorthGold = 1.15f;

}  // namespace

void Errands::sell() {
    const auto place_of_surplus = [this]() -> std::optional<std::size_t> {
        auto listed = Belongings::Slots({SlotType::Cloth, SlotType::Weapons});
        std::erase(listed, SlotOf(ClothesSlotsIndex::Neck));
        for (std::size_t place = 0; place < listed.size(); ++place)
            if (listed[place].Type != SlotType::Cloth &&
                !temper.IsWorthKeeping(*Bags().GetItem(listed[place])))
                return place;
        return {};
    };
    if (!place_of_surplus()) return;
    hand.Open(BuildingType::Blacksmith, "Trade");
    hand.Press("SellButton");
    while (const auto place = place_of_surplus()) {
        hand.PressInList(kShelf, *place);
        hand.Press("ItemInfo/BottomButton");
    }
}

/// The dearest heal most.
void Errands::buy_potions(std::int32_t wanted) {
    buy(StoreType::Ordinary, [wanted](const ItemData& item) {
        const bool is_needed = Belongings::Count(SlotType::Potions, Belongings::IsHealing) < wanted;
        return is_needed && Belongings::IsHealing(item) ? static_cast<float>(item.BuyPrice().value) : 0;
    });
}

void Errands::buy_materials() {
    buy(StoreType::Ordinary, [](const ItemData& item) {
        const auto is_the_same = [&item](const ItemData& own) { return &own.Info() == &item.Info(); };
        const std::int32_t enough =
            item.Info().SubType() == ItemSubType::MagicStone
                ? 1
                : kLeastMaterial + static_cast<std::int32_t>(Hero::Stats().Level() / 2);
        return item.ItemType() == ItemType::Resource && Bags().Gold() > 20 * item.BuyPrice().value &&
               Belongings::Count(SlotType::Items, is_the_same) < enough;
    });
}

/// One thing for each place: he compares with what he wears, and dresses afterwards.
void Errands::buy_gear() {
    buy(StoreType::Blacksmith, [this](const ItemData& item) {
        const auto is_for_its_place = [&](const ItemData& own) {
            return temper.IsBetter(own) && own.ItemType() == item.ItemType() &&
                   (item.IsHandItem() || own.Info().SubType() == item.Info().SubType());
        };
        const bool is_wanted = temper.IsBetter(item) && temper.Gain(item) > kGainWorthGold &&
                               !Belongings::Find(SlotType::Weapons, is_for_its_place);
        return is_wanted ? temper.Gain(item) + static_cast<float>(item.IsHandItem()) : 0;
    });
    dress();
}

/// With what is left.
void Errands::buy_books() {
    buy(StoreType::Ordinary, [](const ItemData& item) {
        return item.ItemType() == ItemType::Book && Bags().Gold() > 3 * item.BuyPrice().value;
    });
    read_books();
    spend_stat_points();
}

void Errands::buy(StoreType type, const std::function<float(const ItemData&)>& wish) {
    const StoresManager::Store& store = *StoresManager::GetStore(type);
    const auto choice = [&] {
        std::optional<std::size_t> best;
        float strongest = 0;
        for (int place = 0; place < store.NumItems(); ++place) {
            const ItemData& item = *store.GetItem(place)->Item();
            const Price price = item.BuyPrice();
            if (price.currency != CurrencyType::Gold || price.value > Bags().Gold() ||
                wish(item) <= strongest)
                continue;
            best = place;
            strongest = wish(item);
        }
        return best;
    };
    if (!choice()) return;
    hand.Open(type == StoreType::Ordinary ? BuildingType::Store : BuildingType::Blacksmith, "Trade");
    if (type == StoreType::Blacksmith) hand.Press("BuyButton");
    while (const auto place = choice()) {
        hand.PressInList(kShelf, *place);
        hand.Press(Screen::Find("ItemInfo") ? "ItemInfo/BottomButton" : "ConsumablesInfo/BottomButton");
        if (Screen::Find("MessageWindow")) return;  // new goods have come under his hand
    }
}
