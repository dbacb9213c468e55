#pragma once

namespace engine {
class ComponentList;
}

void AddTownComponents(engine::ComponentList& list);
