/*
 * Declares the registration of item components; callers needn't include the item classes.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddItemObjectComponents(engine::ComponentList& list);
