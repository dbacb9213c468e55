/*
 * Offers the one call that registers the demon components.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddDemonComponents(engine::ComponentList& list);
