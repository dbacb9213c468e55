#pragma once

#include <span>
#include <string_view>

#include "engine/scene/scene_object.h"

/// Everything that exists: a forest of objects, in the order in which they are created, drawn and saved.
namespace engine::Scene {

/// Back to a fresh process: destroys everything at once, survivors too.
void Reset();

SceneObject& Create(std::string_view name, SceneObject* parent = nullptr);
std::span<SceneObject* const> Roots();
/// The first object of this name; switched-off ones too.
SceneObject* FindNamed(std::string_view name);

/// The first active object with this tag.
SceneObject* FindTagged(std::string_view tag);

/// All components of a kind in the scene, in hierarchy order.
template <class T>
std::vector<T*> FindAll(Inactive inactive = Inactive::Skipped) {
    std::vector<T*> found;
    for (const SceneObject* root : Roots()) {
        const auto below = root->FindAllBelow<T>(inactive);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

/// Creates an object with everything below it switched off and nothing yet told of it; once its
/// components have their values, Open makes it, or several at once, part of the scene.
SceneObject& CreateClosed(std::string_view name, SceneObject* parent = nullptr);
struct Opening {
    SceneObject* object;
    bool switched_on;
};
void Open(std::span<const Opening> objects);

}  // namespace engine::Scene
