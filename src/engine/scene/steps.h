#pragma once

#include <exception>
#include <vector>

#include "engine/scene/scene_object.h"

namespace engine {

/// Calls the steps of all components, in order of rank and hierarchy, and buries what was destroyed.
/// Only the scene and the frame use it.
struct Stepper {
    /// Brings components whose object or switch has changed to their new state: Created, Enabled, Disabled.
    static void Refresh(std::vector<Component*>& changed);
    static void StartNew();
    static void Run(StepBit step);
    /// To be called after an object has changed its place, since steps run in hierarchy order.
    static void OrderChanged(const SceneObject& moved);

    static void Condemn(SceneObject& object);
    static void Condemn(Component& component);
    /// Destroys all that is marked, also what is marked meanwhile.
    static void Sweep();
    static void ClearScene(bool survivors_too);

    /// Logs an error thrown by a step, so that the others go on.
    template <class Call>
    static void Guarded(const Component& component, const char* step, Call call) {
        try {
            call();
        } catch (const std::exception& error) {
            LogError(component, step, error.what());
        }
    }
    static void LogError(const Component& component, const char* step, const char* what);

private:
    static void enlist(Component& component);
    static void tidy(struct StepList& list);
    static void bury(SceneObject& object);
    static void bury(Component& component);
};

/// In creation order. Owned here until they are swept.
std::vector<SceneObject*>& RootObjects();

}  // namespace engine
