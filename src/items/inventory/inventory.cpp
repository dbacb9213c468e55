#include "items/inventory/inventory.h"

#include <algorithm>
#include <limits>

#include "core/texts/words.h"
#include "items/items_manager.h"

namespace {

constexpr std::int32_t kAll = std::numeric_limits<std::int32_t>::max();

/// Kinds without levels fit any.
bool fits_level(const ItemData& item, std::uint64_t level) {
    return level == 0 || !item.Info().HasLevel() || item.Level() == level;
}

}  // namespace

InventoryBag* Inventory::bag(SlotType type) const {
    for (const auto& own : bags)
        if (own->Type() == type || own->Type() == SlotType::Inventory) return own.get();
    return nullptr;
}

InventorySlot Inventory::stack(SlotIdentifier slot) const {
    const InventoryBag* const own = bag(slot.Type);
    return own ? own->Slot(slot.Index) : InventorySlot{};
}

std::int32_t Inventory::GetNumSlots(SlotType type) const {
    const InventoryBag* const own = bag(type);
    return own ? own->Count() : 0;
}

std::optional<SlotIdentifier> Inventory::AddInventoryItem(const std::shared_ptr<ItemData>& item) {
    InventoryBag* const own = item ? bag(item->Info().MainSlotType()) : nullptr;
    const auto index = own ? own->AddInventoryItem(item) : std::nullopt;
    if (!index) return {};
    item->SetLost(false);
    return SlotIdentifier{own->Type(), *index};
}

void Inventory::AddInventoryItems(const std::shared_ptr<ItemData>& item, std::int32_t count) {
    if (!item) return;
    if (InventoryBag* const own = bag(item->Info().MainSlotType())) own->AddInventoryItems(item, count);
}

void Inventory::AddItems(SlotIdentifier slot, const std::shared_ptr<ItemData>& item, std::int32_t count) {
    if (InventoryBag* const own = bag(slot.Type)) own->AddItems(slot.Index, item, count);
}

CountedItemData Inventory::TakeItems(SlotIdentifier slot, std::int32_t count) {
    InventoryBag* const own = bag(slot.Type);
    if (!own) return {};
    const InventorySlot taken = own->TakeItems(slot.Index, count);
    return {taken.item, taken.count};
}

std::shared_ptr<ItemData> Inventory::TakeAndReplaceItem(SlotIdentifier slot,
                                                        const std::shared_ptr<ItemData>& item) {
    if (!item) return TakeItem(slot);
    InventoryBag* const own = bag(slot.Type);
    if (!own) return nullptr;
    const InventorySlot taken = own->Take(slot.Index, 1, true);
    own->AddItems(slot.Index, item, 1);
    return taken.item;
}

void Inventory::MoveItems(SlotIdentifier from, Inventory& to_inventory, SlotIdentifier to,
                          std::int32_t count) {
    InventoryBag* const source = bag(from.Type);
    InventoryBag* const target = to_inventory.bag(to.Type);
    const bool is_same_bag = source == target;
    if (!source || !target || (is_same_bag && from.Index == to.Index)) return;

    const std::shared_ptr<ItemData> item = GetItem(from), other_item = to_inventory.GetItem(to);
    if (!item && !other_item) return;
    const std::int32_t num_moved = item ? target->CanAddItems(to.Index, *item, count) : 0;
    const bool is_swap = num_moved <= 0;
    if (is_swap &&
        (!source->CanPlace(from.Index, other_item.get()) || !target->CanPlace(to.Index, item.get())))
        return;

    const bool with_events = this != &to_inventory;
    const InventorySlot moved = source->Take(from.Index, is_swap ? kAll : num_moved, with_events);
    const InventorySlot other = is_swap ? target->Take(to.Index, kAll, with_events) : InventorySlot{};
    // Within a bag the stacks move up last, or the chosen slot would be another one by then.
    const auto close = [&] {
        if (!other.item) source->Close(from.Index);
        if (!moved.item) target->Close(to.Index);
    };
    if (!is_same_bag) close();
    // A quest that hears what he has put on saves the bags: what it replaces must lie there by then.
    if (other.item) source->Put(from.Index, other, with_events);
    if (moved.item) target->Put(to.Index, moved, with_events);
    if (is_same_bag) close();
    target->UpdateSlotsNum();
    source->UpdateSlotsNum();

    if (with_events) return;
    if (moved.item) RunInventoryChangedEvent(moved.item, InventoryStatus::ItemReplaced);
    if (other.item) RunInventoryChangedEvent(other.item, InventoryStatus::ItemReplaced);
}

std::optional<SlotIdentifier> Inventory::ToInventory(SlotIdentifier from) {
    return AddInventoryItem(TakeItem(from));
}

std::shared_ptr<ItemData> Inventory::find(const InventoryBag::Filter& filter) const {
    for (const auto& own : bags)
        if (const auto index = own->Find(filter)) return own->Slot(*index).item;
    return nullptr;
}

bool Inventory::HasItem(ItemType type, ItemSubType subtype) const {
    const auto filter = [=](const ItemData& item) {
        const ItemInfo& info = item.Info();
        return info.ItemType() == type && (subtype == ItemSubType::None || info.SubType() == subtype);
    };
    return find(filter) != nullptr;
}

bool Inventory::HasItem(const ItemQuery& query, const RangeUlong& levels) const {
    const auto filter = [&](const ItemData& item) {
        return item.IsMatch(query) && levels.Inside(item.Level());
    };
    return find(filter) != nullptr;
}

std::shared_ptr<ItemData> Inventory::GetItem(const ItemQuery& query) const {
    return find([&](const ItemData& item) { return item.IsMatch(query); });
}

std::optional<SlotIdentifier> Inventory::find(std::uint16_t id, std::uint64_t level) const {
    const ItemInfo* const info = ItemsManager::GetInfo(id);
    if (!info) return {};
    const auto filter = [&](const ItemData& item) { return &item.Info() == info && fits_level(item, level); };
    for (const SlotType type : info->SlotTypes()) {
        const InventoryBag* const own = bag(type);
        if (const auto index = own ? own->Find(filter) : std::nullopt)
            return SlotIdentifier{own->Type(), *index};
    }
    return {};
}

std::shared_ptr<ItemData> Inventory::GetItem(std::uint16_t id, std::uint64_t level) const {
    const auto slot = find(id, level);
    return slot ? GetItem(*slot) : nullptr;
}

std::shared_ptr<ItemData> Inventory::TakeItem(std::uint16_t id, std::uint64_t level) {
    const auto slot = find(id, level);
    return slot ? TakeItem(*slot) : nullptr;
}

void Inventory::RemoveAllItems(const ItemQuery& query) {
    for (const auto& own : bags)
        own->TakeItems([&](const ItemData& item) { return item.IsMatch(query); }, kAll);
}

std::vector<InventorySlot> Inventory::stacks(SlotType type, const ItemQuery& query,
                                             std::uint64_t level) const {
    std::vector<InventorySlot> found;
    for (std::int32_t i = 0; i < GetNumSlots(type); ++i) {
        InventorySlot slot = stack({type, i});
        if (slot.item && slot.item->IsMatch(query) && (level == 0 || slot.item->Level() == level))
            found.push_back(std::move(slot));
    }
    return found;
}

std::int32_t Inventory::GetNumItems(SlotType type, const ItemQuery& query, std::uint64_t level) const {
    std::int32_t count = 0;
    for (const InventorySlot& slot : stacks(type, query, level)) count += slot.count;
    return count;
}

std::shared_ptr<ItemData> Inventory::GetItem(SlotType type, const ItemQuery& query) const {
    const auto found = stacks(type, query, 0);
    return found.empty() ? nullptr : found.front().item;
}

std::vector<std::shared_ptr<ItemData>> Inventory::GetItems(SlotType type, const ItemQuery& query,
                                                           std::uint64_t level) const {
    std::vector<std::shared_ptr<ItemData>> items;
    for (InventorySlot& slot : stacks(type, query, level)) items.push_back(std::move(slot.item));
    return items;
}

std::int32_t Inventory::TakeItems(SlotType type, const ItemQuery& query, std::uint64_t level,
                                  std::int32_t count) {
    InventoryBag* const own = bag(type);
    const auto filter = [&](const ItemData& item) { return item.IsMatch(query) && fits_level(item, level); };
    return own ? own->TakeItems(filter, count) : 0;
}

bool Inventory::IsEmpty() const {
    return std::ranges::all_of(bags, [](const auto& own) { return own->IsEmpty(); });
}

float Inventory::GetItemsWeight() const {
    float weight = 0;
    for (const auto& own : bags)
        if (own->Type() != SlotType::Cloth) weight += own->GetItemsWeight();
    return weight;
}

void Inventory::Clear() {
    for (const auto& own : bags) own->Clear();
}

void Inventory::ClearLevelItems() {
    for (const auto& own : bags)
        own->TakeItems([](const ItemData& item) { return item.Info().OneLevel(); }, kAll);
}

void Inventory::ApplyNewItems() {
    for (const auto& own : bags) own->ApplyNewItems();
}

void Inventory::SetAllItemsNew() {
    for (const auto& own : bags) own->SetAllItemsNew();
}

InventoryStatus Inventory::GetInventoryStatus(std::string_view text) {
    const auto status = Words::ParseAnyCase<InventoryStatus>(text).value_or(InventoryStatus::ItemAdded);
    // No quest waits for it.
    return status == InventoryStatus::ShieldPositionChanged ? InventoryStatus::ItemAdded : status;
}
