/*
 * Declares the registration of effect components without including their classes.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddVfxComponents(engine::ComponentList& list);
