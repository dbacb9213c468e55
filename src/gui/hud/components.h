#pragma once

namespace engine {
class ComponentList;
}

void AddHudComponents(engine::ComponentList& list);
