/*
 * Declares the single call that registers all components of levels.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddLevelComponents(engine::ComponentList& list);
