#pragma once

namespace engine {

class ComponentList;

void AddInterfaceComponents(ComponentList& list);

}  // namespace engine
