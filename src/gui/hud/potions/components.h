#pragma once

namespace engine {
class ComponentList;
}

void AddPotionComponents(engine::ComponentList& list);
