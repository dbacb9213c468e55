#include "engine/ground/components.h"

#include "engine/ground/ground.h"
#include "engine/templates/component_list.h"

namespace engine {

void AddGroundComponents(ComponentList& list) {
    list.Add<GroundSurface, GroundArea, GroundObstacle>();
}

}  // namespace engine
