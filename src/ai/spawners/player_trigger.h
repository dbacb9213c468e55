#pragma once

#include "engine/scene/component.h"

/// Something that waits for the player to walk into a volume.
class TriggeredObject : public engine::Component {
public:
    virtual void OnTrigger() = 0;
};

/// Wakes whatever hangs above it when the player walks in.
class PlayerTrigger : public engine::Component {
public:
    void TriggerEntered(engine::Collider& other) override;
};
