#pragma once

#include "engine/drawing/camera.h"

/// The camera through which the player sees the level. Placeholder: no scene has one.
class GameCamera {
public:
    /// Null without one.
    static engine::Camera* GetCurrentCamera() { return nullptr; }
};
