#pragma once

namespace engine {
class ComponentList;
}

void AddDemoComponents(engine::ComponentList& list);
