#pragma once

#include <memory>

#include "characters/character_base.h"

class Appearance;
class HandItemData;
class HumanInventory;
class HumanLayerAnimatorController;
class Shield;
class WeaponInfo;
enum class ItemSubType : std::int32_t;
enum class ItemType : std::int32_t;

/// A fighter who wears and holds what his inventory says, strikes in combos and guards. Whoever leads him
/// holds or lets go his two buttons.
class Human : public CharacterBase {
public:
    Human();
    ~Human() override;

    bool IsAttackButtonDown() const { return isAttackButtonDown; }
    bool IsBlockButtonDown() const { return isBlockButtonDown; }
    /// Whether he wants his guard up and may have it; `IsBlocking` says when it is there.
    bool WantsBlock() const {
        return isBlockButtonDown && forbidden_block_timer <= 0 && !IsAttackInProgress();
    }
    bool IsBlocking() const override;
    bool IsShieldInHand() const override;
    /// Degrees to each side that his guard covers.
    float BlockAngle() const { return blockAngle; }

    std::shared_ptr<WeaponData> CurrentWeaponData() const override;
    Weapon* CurrentWeapon() const override;
    // Null for nothing; the object also until it is loaded.
    const WeaponInfo* CurrentWeaponInfo() const;
    std::shared_ptr<HandItemData> BlockWeaponData() const;
    Shield* CurrentShield() const;

    Inventory* GetInventory() const override;
    void AddInventoryList(std::string_view list_name, const RangeUlong& level_range) override;
    void SaveInventory(BinaryUnit& unit) override;
    void LoadInventory(BinaryUnit& unit) override;

    AttackSpeeds AttackAnimationSpeed() const override;
    void OnStartAttackSound() override;
    void LeaveBattle() override;
    void SetCollisionEnabled(bool enabled) override;
    void Resurrect() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void Destroyed() override;

protected:
    /// Of what he wears and holds.
    virtual int DressedItemLayer() const = 0;
    virtual void onHandItemChanged(const std::shared_ptr<HandItemData>& right_item,
                                   const std::shared_ptr<HandItemData>& left_item);
    virtual bool hasItem(ItemType type, ItemSubType subtype) const;
    virtual void forbideBlockAfterShieldDrop();

    void createAnimatorLayerController(engine::Animator& model_animator) override;
    bool canBlockHit(const CharacterBase* from, const Damage& damage) const override;
    void blockDamage(Damage& damage) override;
    void armorBlockDamage(const CharacterBase* from, Damage& damage) override;
    void onRecieveHit(CharacterBase* from, const Damage& damage) override;
    void dropShield(Vec3 velocity) override;
    void dropItem(HumanSlotType slot, Vec3 velocity) override;
    void dropItems() override;
    void fakeDropItem(HumanSlotType slot, Vec3 velocity) override;
    void fakeDropItems() override;

    /// Nothing of it gets through, and a sign says so.
    void block_all(Damage& damage);

    HumanInventory* inventory = nullptr;  // the kind sets it in `onAwake`
    bool isAttackButtonDown = false, isBlockButtonDown = false;

private:
    std::unique_ptr<Appearance> appearance;
    engine::Ref<engine::Collider> blockCollider;  // may be missing
    float blockAngle = 45;

    HumanLayerAnimatorController* humanAnimatorController = nullptr;  // null without an animator
    float forbidden_block_timer = 0;                                  // seconds until he can guard again
};
