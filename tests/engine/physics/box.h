#pragma once

#include <string_view>

#include "engine/physics/collider.h"
#include "engine/scene/scene.h"

namespace engine {

/// An object with a box around its middle: a floor, a wall, or a crate once it has a body.
inline BoxCollider& AddBox(std::string_view name, Vec3 center, Vec3 size, int layer = 0) {
    SceneObject& object = Scene::Create(name);
    object.SetPosition(center);
    object.SetLayer(layer);
    auto& box = object.Add<BoxCollider>();
    box.SetBox(Vec3(0), size);
    return box;
}

}  // namespace engine
