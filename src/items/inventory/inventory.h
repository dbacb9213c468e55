#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "events/event.h"
#include "items/equipment/hand_item_info.h"
#include "items/inventory/inventory_bag.h"

enum class InventoryStatus : std::int32_t {
    ItemAdded,
    ItemRemoved,
    ItemReplaced,  // between two slots of one inventory
    SlotsNumChanged,
    Dressed,
    Undressed,
    Sell,
    Buy,
    ShieldPositionChanged,
};

/// Whatever holds items: a human, a chest. Where it has no such slot, nothing is found and nothing happens.
/// A level of 0 stands for any.
class Inventory {
public:
    virtual ~Inventory() = default;
    Inventory(const Inventory&) = delete;
    Inventory& operator=(const Inventory&) = delete;

    std::int32_t GetNumSlots(SlotType type) const;
    std::shared_ptr<ItemData> GetItem(SlotIdentifier slot) const { return stack(slot).item; }
    std::int32_t GetNumItems(SlotIdentifier slot) const { return stack(slot).count; }
    std::int32_t GetNumNewItems(SlotIdentifier slot) const { return stack(slot).new_count; }

    /// Each item into the bag for its kind. Null when there is no room.
    std::optional<SlotIdentifier> AddInventoryItem(const std::shared_ptr<ItemData>& item);
    /// What finds no room is lost; there is always some for four new stacks in a bag that grows.
    virtual void AddInventoryItems(const std::shared_ptr<ItemData>& item, std::int32_t count);
    /// Puts it on. Whoever wears nothing has it in his bag.
    virtual void AddClothes(const std::shared_ptr<ItemData>& item) { AddInventoryItem(item); }

    void AddItems(SlotIdentifier slot, const std::shared_ptr<ItemData>& item, std::int32_t count = 1);
    /// More of what lies there.
    void AddItemsCount(SlotIdentifier slot, std::int32_t count) { AddItems(slot, GetItem(slot), count); }
    std::shared_ptr<ItemData> TakeItem(SlotIdentifier slot) { return TakeItems(slot, 1).Item; }
    CountedItemData TakeItems(SlotIdentifier slot, std::int32_t count);
    CountedItemData TakeAllItems(SlotIdentifier slot) { return TakeItems(slot, GetNumItems(slot)); }
    void ClearSlot(SlotIdentifier slot) { TakeAllItems(slot); }
    /// The other one stays in the same place.
    std::shared_ptr<ItemData> TakeAndReplaceItem(SlotIdentifier slot, const std::shared_ptr<ItemData>& item);

    /// Moves items to another slot, or exchanges the two stacks when they can't lie together.
    void ReplaceItems(SlotIdentifier from, SlotIdentifier to, std::int32_t count) {
        MoveItems(from, *this, to, count);
    }
    void MoveItems(SlotIdentifier from, Inventory& to_inventory, SlotIdentifier to, std::int32_t count);
    /// Out of any slot into the bag for its kind.
    std::optional<SlotIdentifier> ToInventory(SlotIdentifier from);

    // In all bags; what is worn counts.
    bool HasItem(ItemType type, ItemSubType subtype = ItemSubType::None) const;
    bool HasItem(const ItemQuery& query, const RangeUlong& levels) const;
    std::shared_ptr<ItemData> GetItem(const ItemQuery& query) const;
    std::shared_ptr<ItemData> GetItem(std::uint16_t id, std::uint64_t level) const;
    std::shared_ptr<ItemData> TakeItem(std::uint16_t id, std::uint64_t level);
    void RemoveAllItems(const ItemQuery& query);

    // In one bag.
    std::shared_ptr<ItemData> GetItem(SlotType type, const ItemQuery& query) const;
    std::int32_t GetNumItems(SlotType type, const ItemQuery& query, std::uint64_t level) const;
    /// One for each stack.
    std::vector<std::shared_ptr<ItemData>> GetItems(SlotType type, const ItemQuery& query,
                                                    std::uint64_t level) const;
    /// How many it were.
    std::int32_t TakeItems(SlotType type, const ItemQuery& query, std::uint64_t level, std::int32_t count);

    bool IsEmpty() const;
    /// What is worn weighs nothing.
    float GetItemsWeight() const;
    virtual void Clear();

    // At the end of a run.
    void ClearLevelItems();  // those that can't leave a dungeon
    virtual void ApplyNewItems();
    void SetAllItemsNew();

    // What a human wears and holds; all others have nothing.
    virtual std::shared_ptr<ItemData> RightHandItem() const { return nullptr; }
    virtual std::shared_ptr<ItemData> LeftHandItem() const { return nullptr; }
    virtual std::shared_ptr<ItemData> BackItem() const { return nullptr; }
    virtual std::shared_ptr<HandItemData> BlockingWeapon() const { return nullptr; }
    virtual std::uint64_t HelmetArmor() const { return 0; }
    /// Of what he wears on his body.
    virtual ::ArmorType GetArmorType() const { return ::ArmorType::None; }

    /// The item may be null.
    GameEvent::Event<std::shared_ptr<ItemData>, InventoryStatus>& EventInventoryChanged() {
        return event_inventory_changed;
    }
    void RunInventoryChangedEvent(const std::shared_ptr<ItemData>& item, InventoryStatus status) {
        event_inventory_changed.Run(item, status);
    }
    /// `ItemAdded` for any other text.
    static InventoryStatus GetInventoryStatus(std::string_view text);

protected:
    Inventory() = default;

    /// The bag for such slots. One of the type `Inventory` stands for all. Null when there is none.
    InventoryBag* bag(SlotType type) const;

    std::vector<std::unique_ptr<InventoryBag>> bags;

private:
    InventorySlot stack(SlotIdentifier slot) const;
    std::shared_ptr<ItemData> find(const InventoryBag::Filter& filter) const;
    std::optional<SlotIdentifier> find(std::uint16_t id, std::uint64_t level) const;
    std::vector<InventorySlot> stacks(SlotType type, const ItemQuery& query, std::uint64_t level) const;

    GameEvent::EventInvoker<std::shared_ptr<ItemData>, InventoryStatus> event_inventory_changed;
};
