#pragma once

namespace engine {
class ComponentList;
}

/// Bags, chests and the hero's figure.
void AddHeroWindowComponents(engine::ComponentList& list);
