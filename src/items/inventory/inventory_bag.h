#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "core/save/binary_unit.h"
#include "items/inventory/inventory_gui_settings.h"
#include "items/item_data.h"

class Inventory;

struct SlotIdentifier {
    SlotType Type = SlotType::Inventory;
    std::int32_t Index = 0;

    auto operator<=>(const SlotIdentifier&) const = default;
};

/// A stack of items of one kind.
struct InventorySlot {
    std::shared_ptr<ItemData> item;  // the one that came last stands for all; null when the slot is empty
    std::int32_t count = 0;
    std::int32_t new_count = 0;  // of them won in this dungeon
};

/// One bag of an inventory: a row of slots. When a stack is used up, those behind it move up. A bag that may
/// grow keeps some empty slots at its end. The inventory tells what happens in its bags; a listener may
/// change the bag again.
class InventoryBag {
public:
    InventoryBag(Inventory& bag_owner, SlotType bag_type, const InventoryGUISettings& gui_settings);
    virtual ~InventoryBag() = default;

    SlotType Type() const { return type; }
    std::int32_t Count() const { return static_cast<std::int32_t>(slots.size()); }
    bool IsEmpty() const;
    float GetItemsWeight() const;
    /// An empty one for an index outside of the bag.
    InventorySlot Slot(std::int32_t index) const { return has(index) ? slots[index] : InventorySlot{}; }

    /// How many of these the slot has room for.
    virtual std::int32_t CanAddItems(std::int32_t index, const ItemData& item, std::int32_t count) const;
    /// Whether the slot is for such items, whatever lies in it now. Nothing fits everywhere.
    virtual bool CanPlace(std::int32_t index, const ItemData* item) const;

    /// Onto a stack of its kind, or else into the first empty slot. Nothing happens when there is no room.
    std::optional<std::int32_t> AddInventoryItem(const std::shared_ptr<ItemData>& item);
    /// Only into the slots that are there now; the rest is lost. Four new stacks always fit into a bag that
    /// grows.
    void AddInventoryItems(const std::shared_ptr<ItemData>& item, std::int32_t count);
    /// Into this slot, also beyond the size of a stack. Refused when another kind lies there.
    void AddItems(std::int32_t index, const std::shared_ptr<ItemData>& item, std::int32_t count);
    /// What is left of the stack, or the gap, is in order afterwards.
    InventorySlot TakeItems(std::int32_t index, std::int32_t count);

    // For moves: the slot alone, without a look at the rest of the bag. A move within one inventory goes
    // without the events of gain and loss.
    void Put(std::int32_t index, const InventorySlot& stack, bool with_events);
    InventorySlot Take(std::int32_t index, std::int32_t count, bool with_events);
    /// The stacks behind an empty slot move up.
    virtual void Close(std::int32_t index);
    /// Adds and removes whole lines of empty slots. Whether it did.
    bool UpdateSlotsNum();

    using Filter = std::function<bool(const ItemData&)>;
    /// The first slot with such an item.
    std::optional<std::int32_t> Find(const Filter& filter) const;
    /// Up to `count` of them, from all their stacks. How many it were.
    std::int32_t TakeItems(const Filter& filter, std::int32_t count);

    void Clear();  // without the events of loss

    // At the end of a run.
    void ApplyNewItems();
    void SetAllItemsNew();
    void DeleteNewItems();

    virtual void Save(BinaryUnit& unit) const;
    /// An item that can't be read costs only itself.
    virtual void Load(BinaryUnit& unit);

protected:
    // What it means for the owner, besides gain and loss. A saved item comes back by `on_loaded`.
    virtual void on_added(const std::shared_ptr<ItemData>&) {}
    virtual void on_loaded(const std::shared_ptr<ItemData>&) {}
    virtual void on_removed(const std::shared_ptr<ItemData>&) {}

    Inventory& owner;
    std::vector<InventorySlot> slots;

private:
    bool has(std::int32_t index) const { return 0 <= index && index < Count(); }
    std::int32_t num_empty_slots() const;
    bool last_line_is_empty() const;
    std::optional<std::int32_t> find_place(const ItemData& item) const;
    void load_item(BinaryUnit& unit);

    SlotType type;
    InventoryGUISettings settings;
};
