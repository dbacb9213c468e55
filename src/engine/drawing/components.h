#pragma once

namespace engine {

class ComponentList;

/// Everything that can be seen in the world, and what it is seen by.
void AddDrawingComponents(ComponentList& list);

}  // namespace engine
