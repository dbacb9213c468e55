#pragma once

#include <cstdint>

#include "items/inventory/inventory_bag.h"

/// The slots in their order.
enum class ClothesSlotsIndex : std::int32_t {
    Hat,
    Neck,
    Body,
    Gloves,
    RingLeft,
    RingRight,
    Weapon,
    Shield,
    Pants,
    Shoes,
};

constexpr SlotIdentifier SlotOf(ClothesSlotsIndex index) {
    return {SlotType::Cloth, static_cast<std::int32_t>(index)};
}

enum class ShieldPosition : std::int32_t { InHand, OnBack };

/// What a human wears and holds: one thing in each slot, and they never move.
class ClothesSlots : public InventoryBag {
public:
    explicit ClothesSlots(Inventory& human);

    std::int32_t CanAddItems(std::int32_t index, const ItemData& item, std::int32_t count) const override;
    bool CanPlace(std::int32_t index, const ItemData* item) const override;
    void Close(std::int32_t) override {}

    /// Where he would put it on: into an empty slot if there is one. Nothing when it can't be worn.
    std::optional<std::int32_t> FindEmptyOrFirstClothesSlot(const ItemData& item) const;

    ::ShieldPosition ShieldPosition() const { return shield_position; }
    void SetShieldPosition(::ShieldPosition position);

    void Save(BinaryUnit& unit) const override;
    void Load(BinaryUnit& unit) override;

private:
    void on_added(const std::shared_ptr<ItemData>& item) override;
    void on_loaded(const std::shared_ptr<ItemData>& item) override;
    void on_removed(const std::shared_ptr<ItemData>& item) override;

    ::ShieldPosition shield_position = ::ShieldPosition::InHand;
};
