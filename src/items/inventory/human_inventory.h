#pragma once

#include "core/binary_unit.h"
#include "items/inventory/inventory.h"
#include "items/inventory/inventory_gui_settings.h"

/// What a human wears and carries, and his gold and diamonds. What he gains inside a dungeon counts as new
/// until the run is over: then he keeps it or loses it.
/// Placeholder: there are no clothes and no bags yet, only the currencies.
class HumanInventory : public Inventory {
public:
    explicit HumanInventory(const InventoryGUISettings&) {}

    // New ones included.
    std::uint64_t Gold() const { return gold + new_gold; }
    std::uint64_t Diamonds() const { return diamonds + new_diamonds; }
    std::uint64_t NewGold() const { return new_gold; }
    std::uint64_t NewDiamonds() const { return new_diamonds; }

    void AddGold(std::uint64_t count);
    void AddDiamonds(std::uint64_t count);
    /// Bought ones are never new.
    void AddPurchaseGold(std::uint64_t count);
    void AddPurchaseDiamonds(std::uint64_t count);
    /// New gold goes first, but new diamonds go last.
    void DecreaseGold(std::uint64_t count);
    void DecreaseDiamonds(std::uint64_t count);

    /// The currencies go without their events.
    void Clear() override;

    // At the end of a run.
    void ClearLevelItems() {}
    void ApplyNewItems();
    void DeleteNewItemsFromItemsList() {}
    void ClearNewCurrency();

    void SaveGoldAndDiamonds(BinaryUnit& unit) const;
    bool LoadGoldAndDiamonds(BinaryUnit& unit);

    /// With the new total.
    GameEvent::Event<std::uint64_t>& EventGoldChanged() { return event_gold_changed; }
    GameEvent::Event<std::uint64_t>& EventDiamondsChanged() { return event_diamonds_changed; }

private:
    void run_currency_events();

    std::uint64_t gold = 0, diamonds = 0, new_gold = 0, new_diamonds = 0;
    GameEvent::EventInvoker<std::uint64_t> event_gold_changed, event_diamonds_changed;
};
