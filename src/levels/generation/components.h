/*
 * Declares the call that puts the generation components into a list.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddGenerationComponents(engine::ComponentList& list);
