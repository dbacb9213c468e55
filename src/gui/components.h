#pragma once

namespace engine {
class ComponentList;
}

/// What scenes can use of the game's interface.
void AddGuiComponents(engine::ComponentList& list);
