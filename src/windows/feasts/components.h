#pragma once

namespace engine {
class ComponentList;
}

/// The magic chest and the winter chest.
void AddFeastWindowComponents(engine::ComponentList& list);
