#pragma once

#include "levels/objects/scene_objects.h"
#include "levels/run/i_save_id.h"

/// Remembers that a wall has come down. Something else breaks it, a hidden button or a level action, by
/// switching `checkBrokenObject` off; this component's own object has to stay on.
class BreakingWall : public engine::Component, public SavedSwitch {
public:
    bool IsBroken() const { return !checkBrokenObject || !checkBrokenObject->IsActive(); }

    BinaryUnitType UnitType() const override { return BinaryUnitType::BreakingWall; }

    void Describe(engine::Fields& fields) override;

private:
    bool isSwitched() const override { return IsBroken(); }
    void restoreSwitched() override;

    SceneObjects deactivateIfBroken, activateIfBroken;
    engine::Ref<engine::SceneObject> checkBrokenObject;
};
