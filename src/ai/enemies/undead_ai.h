#pragma once

#include "ai/enemies/beast_ai.h"
#include "items/item_query.h"

class Item;
class ItemData;

/// An undead carries a real weapon, which says how far and how hard it strikes. It is the player's when the
/// undead falls.
class UndeadAI : public GroundBeastAI {
public:
    /// It draws its weapon from the catalog. A restored corpse has none.
    void OnInventoryCreated() override;
    void OnStartAttackSound() override;

    int NumComboHits() const override { return 2; }
    int StunAnimatorLayer() const override { return kActionsLayer; }
    std::shared_ptr<WeaponData> CurrentWeaponData() const override { return weapon_data; }
    Weapon* CurrentWeapon() const override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    void dropItem(HumanSlotType slot, Vec3 velocity) override;
    void dropItems() override;

    /// A new thing for it to carry. `take` is called when its object has arrived and the undead is still
    /// there.
    void fetch(const std::shared_ptr<ItemData>& data, std::function<void(Item&)> take);
    /// It belongs to the level from now on.
    static void letFall(Item& item, Vec3 velocity);

private:
    /// With the attributes that a query has in the item lists.
    struct WeaponQuery : ItemQuery {
        void Describe(engine::Fields& fields);
    };

    std::shared_ptr<WeaponData> draw_weapon() const;
    void take_weapon(Item& item);

    WeaponQuery itemQuery;  // without one it fights with its fists
    engine::Ref<engine::SceneObject> rightHand;

    std::shared_ptr<WeaponData> weapon_data;
    engine::Ref<Weapon> weapon;  // once it has arrived, until it is dropped
};

/// A prisoner. He rattles in his cage until it opens, and then picks up a weapon that is only for show.
class InCageUndeadAI : public UndeadAI {
public:
    void OnTakeFromGround() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    engine::Ref<engine::SceneObject> fakeWeapon;
};
