#pragma once

namespace engine {
class ComponentList;
}

/// The panels that show one item.
void AddItemWindowComponents(engine::ComponentList& list);
