#pragma once

namespace engine {
class ComponentList;
}

/// What scenes and templates can use of items, shots and what is seen of them.
void AddItemComponents(engine::ComponentList& list);
