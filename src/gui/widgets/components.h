/*
 * Declares the one call that registers the widgets' components.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddWidgetComponents(engine::ComponentList& list);
