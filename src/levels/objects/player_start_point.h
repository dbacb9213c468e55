#pragma once

#include "engine/scene/component.h"

/// Where the player enters a level, looking along its object's forward.
class PlayerStartPoint : public engine::Component {
public:
    /// A level has one. None gives null, several the first; both are logged.
    static engine::SceneObject* StartPoint();

    void Enabled() override;
    void Disabled() override;
};
