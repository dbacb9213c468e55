/*
 * Registers the body and the four kinds of collider with the given component list.
 */
#include "engine/physics/components.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/templates/component_list.h"

namespace engine {

void AddPhysicsComponents(ComponentList& list) {
    list.Add<Body, BoxCollider, SphereCollider, CapsuleCollider, MeshCollider>();
}

}  // namespace engine
