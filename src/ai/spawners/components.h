#pragma once

namespace engine {
class ComponentList;
}

void AddSpawnerComponents(engine::ComponentList& list);
