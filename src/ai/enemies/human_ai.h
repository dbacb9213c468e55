#pragma once

#include "ai/enemies/enemy_fighter.h"
#include "characters/human.h"

/// A human enemy. He is dressed from item lists, and his weapon and shield are the player's when he falls.
class HumanAI : public EnemyFighter<Human> {
public:
    HumanAI();
    ~HumanAI() override;

    /// His mind holds the guard as the player holds the button.
    void StartBlock() { isBlockButtonDown = true; }
    void EndBlock() { isBlockButtonDown = false; }

    void AddInventoryList(std::string_view list_name, const RangeUlong& level_range) override;

    void Created() override;
    void Update() override;

protected:
    void onAwake() override;
    int DressedItemLayer() const override;
    void onHandItemChanged(const std::shared_ptr<HandItemData>& right_item,
                           const std::shared_ptr<HandItemData>& left_item) override;
    /// His guard fails now and then.
    bool canBlockHit(const CharacterBase* from, const Damage& damage) const override;

private:
    std::unique_ptr<HumanInventory> own_inventory;
};
