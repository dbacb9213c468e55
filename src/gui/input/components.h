/*
 * Declares the function that adds the input components to a list.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddInputComponents(engine::ComponentList& list);
