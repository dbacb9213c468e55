/*
 * Declares the map's registration; the forward declaration spares includers the engine's list
 * header.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddMapComponents(engine::ComponentList& list);
