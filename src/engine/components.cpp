#include "engine/components.h"

#include "engine/animation/components.h"
#include "engine/drawing/components.h"
#include "engine/ground/components.h"
#include "engine/interface/components.h"
#include "engine/physics/components.h"

namespace engine {

void AddEngineComponents(ComponentList& list) {
    AddAnimationComponents(list);
    AddDrawingComponents(list);
    AddPhysicsComponents(list);
    AddGroundComponents(list);
    AddInterfaceComponents(list);
}

}  // namespace engine
