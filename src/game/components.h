#pragma once

namespace engine {
class ComponentList;
}

/// Every class that the game's scenes and templates can name, those of the engine included.
void AddGameplayComponents(engine::ComponentList& list);
