/*
 * Declares the call that adds the physics components to a list.
 */
#pragma once

namespace engine {

class ComponentList;

void AddPhysicsComponents(ComponentList& list);

}  // namespace engine
