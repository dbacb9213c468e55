#pragma once

namespace engine {

class ComponentList;

void AddGroundComponents(ComponentList& list);

}  // namespace engine
