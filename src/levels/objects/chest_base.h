#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "items/inventory/chest_inventory.h"
#include "items/key_info.h"
#include "levels/objects/interactable_object.h"

/// The better the chest, the earlier it gets its share of the loot. Unknown ones get none.
enum class ChestType : std::int32_t { Low, Regular, Top, Epic, Count, Unknown };

/// Four places for loot, which the player looks into through a window. A trap on the same object springs when
/// he opens it for the first time.
class ChestBase : public InteractableObject {
public:
    static constexpr std::int32_t kNumCells = 4;

    /// Once it has been emptied, the hand finds what stands beside it.
    bool IsActive() const override {
        return InteractableObject::IsActive() && !(was_opened && inventory.IsEmpty());
    }
    void StartInteraction(GamePlayer* player) override;

    /// Takes a place; whoever fills it looks first whether there is one.
    void AddItem(const std::shared_ptr<ItemData>& item, std::int32_t count);
    /// The key that its author has named, if any, unless it is there.
    void PutKey();

    std::int32_t EmptyCells() const { return empty_cells; }
    ::ChestType ChestType() const { return chestType; }
    KeyInfo::KeyType Key() const { return keyType; }
    bool WasOpened() const { return was_opened; }
    ChestInventory& Inventory() { return inventory; }

    static ::ChestType GetChestType(std::string_view text);

    void Describe(engine::Fields& fields) override;

protected:
    virtual void onFirstOpen(GamePlayer* player);
    bool loadInventory(BinaryUnit& unit);
    /// What the player's luck adds to a heap of gold.
    static std::int32_t extraGold(std::int32_t count);

    ChestInventory inventory{InventoryGUISettings(2, kNumCells, false)};
    bool was_opened = false;

private:
    std::string titleKey;
    ::ChestType chestType = ::ChestType::Low;
    KeyInfo::KeyType keyType = KeyInfo::KeyType::None;
    bool needMarkKey = false;
    std::int32_t empty_cells = kNumCells;
};
