#pragma once

namespace engine {
class ComponentList;
}

/// What scenes can use of the game's core.
void AddGameComponents(engine::ComponentList& list);
