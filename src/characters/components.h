/*
 * Declares the registration of character components without pulling in their headers.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddCharacterComponents(engine::ComponentList& list);
