#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <vector>

#include "core/save/binary_unit.h"
#include "items/gem_info.h"
#include "items/inventory/clothes_slots.h"
#include "items/inventory/inventory.h"
#include "items/inventory/inventory_gui_settings.h"
#include "rules/reward.h"

enum class GemInventoryStatus : std::int32_t { GemInserted, GemExtracted };

/// What a human wears and carries, and his gold and diamonds. What he gains inside a dungeon counts as new
/// until the run is over: then he keeps it or loses it.
class HumanInventory : public Inventory {
public:
    explicit HumanInventory(const InventoryGUISettings& settings);

    // New ones included.
    std::uint64_t Gold() const { return gold + new_gold; }
    std::uint64_t Diamonds() const { return diamonds + new_diamonds; }
    std::uint64_t NewGold() const { return new_gold; }
    std::uint64_t NewDiamonds() const { return new_diamonds; }

    void AddGold(std::uint64_t count);
    void AddDiamonds(std::uint64_t count);
    void AddCurrency(const Price& amount);
    /// Bought ones are never new.
    void AddPurchaseGold(std::uint64_t count);
    void AddPurchaseDiamonds(std::uint64_t count);
    /// New gold goes first, but new diamonds go last.
    void DecreaseGold(std::uint64_t count);
    void DecreaseDiamonds(std::uint64_t count);

    /// Pays, or tells the player that he can't.
    bool TryBuy(const Price& price);
    /// Something that has been paid.
    void BuyItem(const std::shared_ptr<ItemData>& item);
    /// One of the stack, without its gems. The game is saved.
    bool SellItem(SlotIdentifier slot);
    /// Gold, diamonds and a new item of each kind; experience isn't kept here.
    void AddReward(const Reward& reward);

    /// Gold and diamonds become currency here. `AddInventoryItem` keeps them as things.
    void AddInventoryItems(const std::shared_ptr<ItemData>& item, std::int32_t count) override;

    /// What he wore in its place goes into the bag.
    void AddClothes(const std::shared_ptr<ItemData>& item) override;
    /// Puts on what lies in a slot. Where it is now; null when it can't be worn.
    std::optional<SlotIdentifier> ToClothSlot(SlotIdentifier from);
    /// All that he wears of a type, but for the slot `ignored`.
    std::vector<std::shared_ptr<ItemData>> FindClothesOfType(ClothesSlotType type,
                                                             std::optional<ClothesSlotsIndex> ignored) const;

    std::shared_ptr<ItemData> RightHandItem() const override { return worn(ClothesSlotsIndex::Weapon); }
    /// The shield, unless it is on his back.
    std::shared_ptr<ItemData> LeftHandItem() const override;
    std::shared_ptr<ItemData> BackItem() const override;
    /// The shield in his hand, or else the weapon.
    std::shared_ptr<HandItemData> BlockingWeapon() const override;
    std::shared_ptr<ItemData> TakeRightHandItem();
    std::shared_ptr<ItemData> TakeLeftHandItem();
    void SetShieldPosition(ShieldPosition position) { clothes().SetShieldPosition(position); }
    bool IsShieldInHand() const { return LeftHandItem() != nullptr; }

    /// Of all that he wears, the shield on his back included.
    std::uint64_t ClothesArmor() const;
    std::uint64_t HelmetArmor() const override;
    ::ArmorType GetArmorType() const override;

    // Gems in what he wears. False and null when there is no such place or no such gem.
    bool AddGem(ClothesSlotsIndex index, const std::shared_ptr<GemData>& gem);
    std::shared_ptr<GemData> GetGem(ClothesSlotsIndex index, std::int32_t number) const;
    std::shared_ptr<GemData> TakeGem(ClothesSlotsIndex index, std::int32_t number);
    /// Those set into an item that he parts with for good, and no longer wears. Most have none.
    std::vector<CountedItemData> MoveGemsToBag(ItemData& doomed);

    /// The currencies go without their events.
    void Clear() override;

    // At the end of a run.
    void ApplyNewItems() override;
    /// Weapons, gems and potions stay.
    void DeleteNewItemsFromItemsList();
    void ClearNewCurrency();

    // Three blocks of the save game. An item that can't be read is left out. False when a block isn't one of
    // these; what was read till then stays.
    void SaveInventory(BinaryUnit& unit) const;
    bool LoadInventory(BinaryUnit& unit);
    void SaveItemsBag(BinaryUnit& unit) const;
    bool LoadItemsBag(BinaryUnit& unit);
    void SaveGoldAndDiamonds(BinaryUnit& unit) const;
    bool LoadGoldAndDiamonds(BinaryUnit& unit);

    /// With the new total.
    GameEvent::Event<std::uint64_t>& EventGoldChanged() { return event_gold_changed; }
    GameEvent::Event<std::uint64_t>& EventDiamondsChanged() { return event_diamonds_changed; }
    /// With the worn item.
    using GemEvent =
        GameEvent::Event<std::shared_ptr<ItemData>, std::shared_ptr<GemData>, GemInventoryStatus>;
    GemEvent& EventGemChanged() { return event_gem_changed; }

private:
    static bool list_purse(const auto& save, auto& self);
    ClothesSlots& clothes() const { return static_cast<ClothesSlots&>(*bags.front()); }
    std::shared_ptr<DressItemData> worn(ClothesSlotsIndex index) const;
    void save_bags(BinaryUnit& unit, std::initializer_list<SlotType> types) const;
    bool load_bags(BinaryUnit& unit, std::initializer_list<SlotType> types);
    void run_currency_events();

    std::uint64_t gold = 0, diamonds = 0, new_gold = 0, new_diamonds = 0;
    GameEvent::EventInvoker<std::uint64_t> event_gold_changed, event_diamonds_changed;
    GameEvent::EventInvoker<std::shared_ptr<ItemData>, std::shared_ptr<GemData>, GemInventoryStatus>
        event_gem_changed;
};
