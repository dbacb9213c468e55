#pragma once

namespace engine {
class ComponentList;
}

/// Bags and chests.
void AddHeroWindowComponents(engine::ComponentList& list);
