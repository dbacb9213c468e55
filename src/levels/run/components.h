#pragma once

namespace engine {
class ComponentList;
}

void AddRunComponents(engine::ComponentList& list);
