#pragma once

namespace engine {

class ComponentList;

/// All components that the engine brings.
void AddEngineComponents(ComponentList& list);

}  // namespace engine
