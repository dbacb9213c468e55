#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "items/item_info.h"

class CharacterEffectData;
class GamePlayer;

/// One item: in a bag, worn, in a store, on the ground. Whoever has it shares it, and it is compared by
/// identity. How many lie in a stack is the bag's business.
class ItemData {
public:
    explicit ItemData(const ItemInfo& item_info) : info(&item_info) {}
    virtual ~ItemData() = default;

    const ItemInfo& Info() const { return *info; }
    ::ItemType ItemType() const { return info->ItemType(); }
    bool IsDressItem() const { return info->IsDressItem(); }
    bool IsHandItem() const { return info->IsHandItem(); }
    bool IsMatch(const ItemQuery& query) const;

    virtual std::uint64_t Level() const { return 1; }
    virtual std::uint64_t IncreasedLevel() const { return 0; }  // the smith's part of it
    virtual ::ItemQuality ItemQuality() const { return info->Quality(); }

    virtual Price BuyPrice() const { return info->Price(); }
    Price SellPrice() const;

    // The smith's work. He asks first whether it can be done.
    virtual bool LevelCanBeIncreased() const;
    virtual void IncreaseLevel() {}
    virtual bool QualityCanBeImproved() const;
    /// The effect that the item has got; null when there is no other for it.
    virtual std::shared_ptr<CharacterEffectData> ImproveQuality() { return nullptr; }
    bool CanBeMelted() const { return !info->HasTag(ItemTag::Rust); }

    /// Lit ones on its icon.
    virtual std::int32_t GetStarsCount() const { return 0; }
    virtual Color GetStarsColor() const { return {1, 1, 1, 1}; }
    std::string GetTooltip() const;

    /// Won in this dungeon, and not yet brought home.
    bool IsNew() const { return is_new; }
    void SetNew(bool value) { is_new = value; }
    /// Windows draw attention to it. Never saved.
    bool IsMarked() const { return is_marked; }
    void SetMarked(bool value) { is_marked = value; }
    /// Knocked out of the player's hand. The level gives it back to him.
    bool IsLost() const { return is_lost; }
    void SetLost(bool value) { is_lost = value; }

    // Where it lies in a level.
    const Vec3& Position() const { return position; }
    void SetPosition(const Vec3& value) { position = value; }
    const Quat& Rotation() const { return rotation; }
    void SetRotation(const Quat& value) { rotation = value; }

    /// Behind the item's id, which the holder writes.
    virtual void Save(BinaryUnit& unit) const;
    /// False when the unit holds too little.
    virtual bool Load(BinaryUnit& unit);
    /// Makes it a new item. The effects that come by chance are drawn here.
    virtual void Generate(std::uint64_t /*level*/, ::ItemQuality) {}

private:
    static bool list_values(const auto& save, auto& self, auto& flags);

    const ItemInfo* info;
    Vec3 position{0, 0, 0};
    Quat rotation{1, 0, 0, 0};
    bool is_new = false, is_marked = false, is_lost = false;
};

/// A gem, or something to wear or to hold.
class LevelItemData : public ItemData {
public:
    explicit LevelItemData(const LevelItemInfo& item_info) : ItemData(item_info) {}

    /// What it was made with, and what the smith has added.
    std::uint64_t Level() const override { return level + increased_level; }
    std::uint64_t IncreasedLevel() const override { return increased_level; }
    Price BuyPrice() const override;

    bool LevelCanBeIncreased() const override;
    void IncreaseLevel() override { ++increased_level; }

    // They show the smith's work: a new item has none.
    std::int32_t GetStarsCount() const override;
    Color GetStarsColor() const override;

    void Save(BinaryUnit& unit) const override;
    bool Load(BinaryUnit& unit) override;
    void Generate(std::uint64_t new_level, ::ItemQuality quality) override;

private:
    static bool list_levels(const auto& save, auto& self);

    std::uint64_t level = 1, increased_level = 0;
};

/// Books and potions.
class IConsumablesData {
public:
    virtual ~IConsumablesData() = default;

    /// Whoever calls it takes the item out of its bag.
    virtual void Use(GamePlayer& player) = 0;
};

/// So many of the same item.
struct CountedItemData {
    std::shared_ptr<ItemData> Item;
    std::int32_t Count = 0;

    /// The order in which loot is shown: gems, what is worth diamonds, what is worth gold. Below, equal to or
    /// above 0.
    int CompareTo(const CountedItemData& other) const;
};
