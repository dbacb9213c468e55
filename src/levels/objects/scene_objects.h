#pragma once

#include <vector>

#include "engine/scene/scene_object.h"

/// Objects of a piece that are switched on and off together.
using SceneObjects = std::vector<engine::Ref<engine::SceneObject>>;

inline void SetActive(const SceneObjects& objects, bool active) {
    for (engine::SceneObject* const object : objects)
        if (object) object->SetActive(active);
}
