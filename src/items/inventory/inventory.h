#pragma once

#include <cstdint>
#include <memory>

#include "events/event.h"
#include "items/equipment/hand_item_info.h"
#include "items/item_data.h"

enum class InventoryStatus : std::int32_t {
    ItemAdded,
    ItemRemoved,
    ItemReplaced,
    SlotsNumChanged,
    Dressed,
    Undressed,
    Sell,
    Buy,
    ShieldPositionChanged,
};

/// Whatever holds items: a human, a chest.
/// Placeholder: it has no bags, so it finds nothing and keeps nothing.
class Inventory {
public:
    virtual ~Inventory() = default;

    /// One item out of the first bag that has some; level 0 stands for any. Null when there is none.
    virtual std::shared_ptr<ItemData> TakeItem(std::uint16_t, std::uint64_t) { return nullptr; }
    virtual void Clear() = 0;

    // What a human wears and holds; all others have nothing.
    virtual std::shared_ptr<ItemData> RightHandItem() const { return nullptr; }
    virtual std::shared_ptr<ItemData> LeftHandItem() const { return nullptr; }
    virtual std::shared_ptr<HandItemData> BlockingWeapon() const { return nullptr; }
    virtual std::uint64_t HelmetArmor() const { return 0; }
    /// Of what he wears on his body.
    virtual ArmorType GetArmorType() const { return ArmorType::None; }

    /// The item may be null.
    GameEvent::Event<std::shared_ptr<ItemData>, InventoryStatus>& EventInventoryChanged() {
        return event_inventory_changed;
    }
    void RunInventoryChangedEvent(const std::shared_ptr<ItemData>& item, InventoryStatus status) {
        event_inventory_changed.Run(item, status);
    }

private:
    GameEvent::EventInvoker<std::shared_ptr<ItemData>, InventoryStatus> event_inventory_changed;
};
