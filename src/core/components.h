#pragma once

namespace engine {
class ComponentList;
}

/// What scenes and templates can use of the core services.
void AddCoreComponents(engine::ComponentList& list);
