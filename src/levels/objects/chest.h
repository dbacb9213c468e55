#pragma once

#include "levels/objects/chest_base.h"
#include "levels/run/i_save_id.h"

/// A chest that stands in a dungeon. It is filled when the run begins, and saved with it.
class Chest : public ChestBase, public ISaveId {
public:
    /// A locked one only says so.
    void StartInteraction(GamePlayer* player) override;
    void SetLocked(bool locked) { is_locked = locked; }
    bool IsLocked() const { return is_locked; }

    BinaryUnitType UnitType() const override { return BinaryUnitType::Chest; }
    bool Load(BinaryUnit& unit) override;

private:
    void onFirstOpen(GamePlayer* player) override;
    void saveState(BinaryUnit& unit) override;

    bool is_locked = false;
};
