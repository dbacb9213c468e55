#include "items/inventory/inventory_bag.h"

#include <algorithm>
#include <limits>
#include <string>

#include "core/files/game_log.h"
#include "core/save/saved_values.h"
#include "items/equipment/dress_item_data.h"
#include "items/inventory/inventory.h"
#include "items/items_manager.h"
#include "save/save_file.h"

namespace {

bool list_counts(const auto& save, auto& slot) {
    return save(slot.count, slot.new_count);
}

}  // namespace

InventoryBag::InventoryBag(Inventory& bag_owner, SlotType bag_type, const InventoryGUISettings& gui_settings)
    : owner(bag_owner), slots(gui_settings.SlotsAtScreen), type(bag_type), settings(gui_settings) {}

bool InventoryBag::IsEmpty() const {
    return num_empty_slots() == Count();
}

float InventoryBag::GetItemsWeight() const {
    float weight = 0;
    for (const InventorySlot& slot : slots)
        if (slot.item) weight += slot.item->Info().Weight() * static_cast<float>(slot.count);
    return weight;
}

std::int32_t InventoryBag::CanAddItems(std::int32_t index, const ItemData& item, std::int32_t count) const {
    if (!has(index) || !CanPlace(index, &item)) return 0;
    const InventorySlot& slot = slots[index];
    if (slot.item && &slot.item->Info() != &item.Info()) return 0;
    return std::min(item.Info().StackSize() - slot.count, count);
}

bool InventoryBag::CanPlace(std::int32_t index, const ItemData* item) const {
    return has(index) && (!item || std::ranges::count(item->Info().SlotTypes(), type) > 0);
}

std::optional<std::int32_t> InventoryBag::find_place(const ItemData& item) const {
    const bool is_stackable = item.Info().StackSize() > 1;
    std::optional<std::int32_t> empty;
    for (std::int32_t i = 0; i < Count(); ++i) {
        if (CanAddItems(i, item, 1) <= 0) continue;
        if (slots[i].item) return i;
        if (!empty) empty = i;
        if (!is_stackable) break;
    }
    return empty;
}

std::optional<std::int32_t> InventoryBag::AddInventoryItem(const std::shared_ptr<ItemData>& item) {
    const auto place = find_place(*item);
    if (place) AddItems(*place, item, 1);
    return place;
}

void InventoryBag::AddInventoryItems(const std::shared_ptr<ItemData>& item, std::int32_t count) {
    while (count > 0) {
        const auto place = find_place(*item);
        if (!place) break;
        const std::int32_t part = CanAddItems(*place, *item, count);
        Put(*place, {item, part, item->IsNew() ? part : 0}, true);
        count -= part;
    }
    UpdateSlotsNum();
}

void InventoryBag::AddItems(std::int32_t index, const std::shared_ptr<ItemData>& item, std::int32_t count) {
    if (!has(index) || !item || count <= 0) return;
    if (slots[index].item && &slots[index].item->Info() != &item->Info())
        return GameLog::Error("InventorySlot::AddItems: adding an unequal items is not allowed");
    Put(index, {item, count, item->IsNew() ? count : 0}, true);
    UpdateSlotsNum();
}

InventorySlot InventoryBag::TakeItems(std::int32_t index, std::int32_t count) {
    InventorySlot taken = Take(index, count, true);
    if (taken.item) Close(index);
    return taken;
}

void InventoryBag::Put(std::int32_t index, const InventorySlot& stack, bool with_events) {
    InventorySlot& slot = slots[index];
    slot.item = stack.item;
    slot.count += std::min(stack.count, std::numeric_limits<std::int32_t>::max() - slot.count);
    slot.new_count += std::min(stack.new_count, slot.count - slot.new_count);
    if (with_events) owner.RunInventoryChangedEvent(stack.item, InventoryStatus::ItemAdded);
    on_added(stack.item);
}

InventorySlot InventoryBag::Take(std::int32_t index, std::int32_t count, bool with_events) {
    if (!has(index) || !slots[index].item || count <= 0) return {};
    InventorySlot& slot = slots[index];
    const InventorySlot taken{slot.item, std::min(slot.count, count), std::min(slot.new_count, count)};
    slot.count -= taken.count;
    slot.new_count -= taken.new_count;
    if (slot.count == 0) slot = {};
    if (with_events) owner.RunInventoryChangedEvent(taken.item, InventoryStatus::ItemRemoved);
    on_removed(taken.item);
    return taken;
}

void InventoryBag::Close(std::int32_t index) {
    if (!has(index) || slots[index].item) return;
    slots.erase(slots.begin() + index);
    slots.emplace_back();
    const bool is_updated = UpdateSlotsNum();
    // Listeners hear once of a new number of slots, and once that the stacks have moved.
    owner.RunInventoryChangedEvent(
        nullptr, is_updated ? InventoryStatus::ItemReplaced : InventoryStatus::SlotsNumChanged);
}

bool InventoryBag::UpdateSlotsNum() {
    if (!settings.NeedResize) return false;
    const std::int32_t old_count = Count();
    if (Count() < settings.SlotsAtScreen) slots.resize(settings.SlotsAtScreen);
    std::int32_t num_empty = num_empty_slots();
    for (; num_empty < settings.MinEmptySlots; num_empty += settings.SlotsInLine)
        slots.resize(slots.size() + settings.SlotsInLine);
    for (; num_empty > settings.MaxEmptySlots && Count() > settings.SlotsAtScreen && last_line_is_empty();
         num_empty -= settings.SlotsInLine)
        slots.resize(slots.size() - settings.SlotsInLine);
    if (Count() == old_count) return false;
    owner.RunInventoryChangedEvent(nullptr, InventoryStatus::SlotsNumChanged);
    return true;
}

std::int32_t InventoryBag::num_empty_slots() const {
    return static_cast<std::int32_t>(std::ranges::count(slots, nullptr, &InventorySlot::item));
}

bool InventoryBag::last_line_is_empty() const {
    return std::ranges::all_of(slots.end() - settings.SlotsInLine, slots.end(),
                               [](const InventorySlot& slot) { return !slot.item; });
}

std::optional<std::int32_t> InventoryBag::Find(const Filter& filter) const {
    for (std::int32_t i = 0; i < Count(); ++i)
        if (slots[i].item && filter(*slots[i].item)) return i;
    return {};
}

std::int32_t InventoryBag::TakeItems(const Filter& filter, std::int32_t count) {
    std::int32_t num_taken = 0;
    while (num_taken < count) {
        const auto index = Find(filter);
        if (!index) break;
        num_taken += TakeItems(*index, count - num_taken).count;
    }
    return num_taken;
}

void InventoryBag::Clear() {
    for (std::int32_t i = 0; i < Count(); ++i) Take(i, slots[i].count, false);
    UpdateSlotsNum();
}

void InventoryBag::ApplyNewItems() {
    for (InventorySlot& slot : slots) {
        slot.new_count = 0;
        if (slot.item) slot.item->SetNew(false);
        const auto* const dress = dynamic_cast<const DressItemData*>(slot.item.get());
        for (std::int32_t i = 0; dress && i < dress->NumGems(); ++i) dress->GetGem(i)->SetNew(false);
    }
}

void InventoryBag::SetAllItemsNew() {
    for (InventorySlot& slot : slots) {
        slot.new_count = slot.count;
        if (slot.item) slot.item->SetNew(true);
    }
}

void InventoryBag::DeleteNewItems() {
    for (std::int32_t i = 0; i < Count(); ++i) {
        InventorySlot& slot = slots[i];
        if (!slot.item) continue;
        slot.count -= slot.new_count;
        slot.new_count = 0;
        slot.item->SetNew(false);  // the rest is old
        if (slot.count > 0) continue;
        slot = {};
        Close(i--);
    }
}

void InventoryBag::Save(BinaryUnit& unit) const {
    for (const InventorySlot& slot : slots) {
        if (!slot.item) continue;
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::Item);
        child.Stream().WriteInt16(slot.item->Info().Id());
        slot.item->Save(child);
        list_counts(SaveWriter(child.Stream()), slot);
    }
}

void InventoryBag::Load(BinaryUnit& unit) {
    for (int i = 0; i < unit.NumChildren(); ++i) {
        BinaryUnit& child = unit.GetChild(i);
        child.Type() == BinaryUnitType::Item ? load_item(child) : SaveFile::KeepNotUnderstood();
    }
}

void InventoryBag::load_item(BinaryUnit& unit) {
    DataStream& stream = unit.Stream();
    stream.Seek(0);
    std::uint16_t id = 0;
    stream.ReadInt16(id);
    const auto warn = [&](const char* what) {
        GameLog::Warning("Item with id = " + std::to_string(id) + what);
        SaveFile::KeepNotUnderstood();
    };
    const ItemInfo* const info = ItemsManager::GetInfo(id);
    if (!info) return warn(" not found, item probably was deleted");

    InventorySlot stack{info->CreateData(unit)};
    if (!stack.item || !list_counts(SaveReader(stream), stack) || stack.count <= 0)
        return warn(" can't be read");
    // Stacks may have been larger when it was saved, but single things never had any.
    if (!dynamic_cast<const StackableItemInfo*>(info)) stack.count = 1;
    stack.new_count = std::clamp(stack.new_count, 0, stack.count);

    for (std::int32_t i = 0; i < Count(); ++i) {
        if (slots[i].item || CanAddItems(i, *stack.item, 1) <= 0) continue;
        slots[i] = stack;
        owner.RunInventoryChangedEvent(stack.item, InventoryStatus::ItemAdded);
        on_loaded(stack.item);
        UpdateSlotsNum();
        return;
    }
    warn(" has no place");
}
