#pragma once

#include "levels/objects/interactable_object.h"
#include "levels/objects/scene_objects.h"
#include "levels/run/i_save_id.h"

/// A button or lever that the player uses once. It switches objects, and sets off the trap on its own object
/// if there is one.
class InteractableTrap : public InteractableObject, public SavedSwitch {
public:
    void StartInteraction(GamePlayer* player) override;
    void EndInteraction(GamePlayer*) override {}
    bool IsActive() const override { return InteractableObject::IsActive() && !is_activated; }

    BinaryUnitType UnitType() const override { return BinaryUnitType::InteractableTrap; }

    void Describe(engine::Fields& fields) override;

private:
    bool isSwitched() const override { return is_activated; }
    void restoreSwitched() override;
    void press();

    SceneObjects onObjects, offObjects;
    bool is_activated = false;
};
