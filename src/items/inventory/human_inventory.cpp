#include "items/inventory/human_inventory.h"

#include <algorithm>
#include <limits>

#include "levels/level.h"

namespace {

/// Neither gold and new gold together nor diamonds ever pass it.
constexpr std::uint64_t kMost = std::numeric_limits<std::uint64_t>::max();

void Add(std::uint64_t& amount, std::uint64_t count, std::uint64_t other) {
    amount += std::min(count, kMost - other - amount);
}

void TakeFromBoth(std::uint64_t& first, std::uint64_t& second, std::uint64_t count) {
    const std::uint64_t from_first = std::min(first, count);
    first -= from_first;
    second -= std::min(second, count - from_first);
}

}  // namespace

void HumanInventory::AddGold(std::uint64_t count) {
    if (!Level::IsDungeon()) return AddPurchaseGold(count);
    Add(new_gold, count, gold);
    event_gold_changed.Run(Gold());
}

void HumanInventory::AddDiamonds(std::uint64_t count) {
    if (!Level::IsDungeon()) return AddPurchaseDiamonds(count);
    Add(new_diamonds, count, diamonds);
    event_diamonds_changed.Run(Diamonds());
}

void HumanInventory::AddPurchaseGold(std::uint64_t count) {
    Add(gold, count, new_gold);
    event_gold_changed.Run(Gold());
}

void HumanInventory::AddPurchaseDiamonds(std::uint64_t count) {
    Add(diamonds, count, new_diamonds);
    event_diamonds_changed.Run(Diamonds());
}

void HumanInventory::DecreaseGold(std::uint64_t count) {
    TakeFromBoth(new_gold, gold, count);
    event_gold_changed.Run(Gold());
}

void HumanInventory::DecreaseDiamonds(std::uint64_t count) {
    TakeFromBoth(diamonds, new_diamonds, count);
    event_diamonds_changed.Run(Diamonds());
}

void HumanInventory::Clear() {
    gold = diamonds = new_gold = new_diamonds = 0;
}

void HumanInventory::ApplyNewItems() {
    gold = Gold();
    diamonds = Diamonds();
    new_gold = new_diamonds = 0;
    run_currency_events();
}

void HumanInventory::ClearNewCurrency() {
    new_gold = new_diamonds = 0;
    run_currency_events();
}

void HumanInventory::SaveGoldAndDiamonds(BinaryUnit& unit) const {
    DataStream& stream = unit.Stream();
    stream.WriteUInt64(gold);
    stream.WriteUInt64(diamonds);
    stream.WriteUInt64(new_diamonds);
}

bool HumanInventory::LoadGoldAndDiamonds(BinaryUnit& unit) {
    DataStream& stream = unit.Stream();
    if (!stream.ReadUInt64(gold) || !stream.ReadUInt64(diamonds) || !stream.ReadUInt64(new_diamonds))
        return false;
    new_gold = std::min(new_gold, kMost - gold);
    new_diamonds = std::min(new_diamonds, kMost - diamonds);
    run_currency_events();
    return true;
}

void HumanInventory::run_currency_events() {
    event_gold_changed.Run(Gold());
    event_diamonds_changed.Run(Diamonds());
}
