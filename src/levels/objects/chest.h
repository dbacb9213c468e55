#pragma once

#include "levels/objects/chest_base.h"
#include "levels/run/i_save_id.h"

/// A chest that stands in a dungeon. It is filled when the run begins, and saved with it.
class Chest : public ChestBase, public ISaveId {
public:
    void StartInteraction(GamePlayer* player) override;

    BinaryUnitType UnitType() const override { return BinaryUnitType::Chest; }
    bool Load(BinaryUnit& unit) override;

private:
    void onFirstOpen(GamePlayer* player) override;
    void saveState(BinaryUnit& unit) override;
};
