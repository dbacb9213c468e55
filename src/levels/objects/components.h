#pragma once

namespace engine {
class ComponentList;
}

void AddLevelObjectComponents(engine::ComponentList& list);
