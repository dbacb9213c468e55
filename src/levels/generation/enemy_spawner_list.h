#pragma once

#include "engine/scene/component.h"
#include "levels/run/i_save_id.h"

/// Saves all spawners below it with the run, so that an enemy who has been killed doesn't come again. They
/// are known by their order.
class EnemySpawnerList : public engine::Component, public ISaveId {
public:
    BinaryUnitType UnitType() const override { return BinaryUnitType::SpawnerList; }
    /// Leaves all of them as they are when their number has changed.
    bool Load(BinaryUnit& unit) override;

private:
    void saveState(BinaryUnit& unit) override;
};
