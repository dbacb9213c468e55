#pragma once

#include "engine/physics/collider.h"
#include "events/event.h"
#include "items/key_info.h"
#include "levels/objects/interactable_object.h"
#include "levels/objects/scene_objects.h"
#include "levels/run/i_save_id.h"

/// A door that the player opens, perhaps with a key. It never closes again.
class Door : public InteractableObject, public SavedSwitch {
public:
    /// Not for one that is restored.
    static GameEvent::Event<Door*>& EventDoorOpened() { return event_door_opened; }

    void StartInteraction(GamePlayer* player) override;
    void EndInteraction(GamePlayer*) override {}
    bool IsActive() const override { return InteractableObject::IsActive() && !is_opened; }

    bool IsOpened() const { return is_opened; }
    KeyInfo::KeyType Key() const { return key; }
    /// Of its leaf; null when it has none.
    engine::Collider* DoorCollider() const { return doorCollider; }

    BinaryUnitType UnitType() const override { return BinaryUnitType::Door; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    bool isSwitched() const override { return is_opened; }
    void restoreSwitched() override;
    void open();
    bool is_leaf(const engine::Collider* collider) const;
    engine::Collider* find_leaf() const;

    static inline GameEvent::EventInvoker<Door*> event_door_opened;

    KeyInfo::KeyType key = KeyInfo::KeyType::None;
    SceneObjects openedOnObjects, openedOffObjects;
    engine::Ref<engine::Collider> doorCollider;
    bool is_opened = false;
};
