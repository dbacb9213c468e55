/*
 * Declares the single call that adds the AI components to a list.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddAiComponents(engine::ComponentList& list);
