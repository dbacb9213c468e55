#pragma once

namespace engine {
class ComponentList;
}

void AddFrontComponents(engine::ComponentList& list);
