#pragma once

#include "ai/enemies/undead_ai.h"

/// The undead of winter. The hat that it wears, the first of its dress lists, is only for the eye: when it
/// dies a real one flies off in its place.
class ChristmasUndeadAI : public UndeadAI {
public:
    void OnInventoryCreated() override;
    // Whether the hat is gone.
    void SaveInventory(BinaryUnit& unit) override;
    void LoadInventory(BinaryUnit& unit) override;

    int StunAnimatorLayer() const override { return BeastAI::StunAnimatorLayer(); }

    void Describe(engine::Fields& fields) override;
    void Destroyed() override;

protected:
    void dropItems() override;

private:
    void drop_hat();

    float hatDropVelocity = 2;  // upwards

    engine::Ref<Item> christmas_hat;  // switched off until it is dropped
    bool is_hat_dropped = false;
};
