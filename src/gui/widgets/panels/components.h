#pragma once

namespace engine {
class ComponentList;
}

/// Lines and icons that keep themselves up to date.
void AddPanelComponents(engine::ComponentList& list);
