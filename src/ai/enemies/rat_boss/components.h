#pragma once

namespace engine {
class ComponentList;
}

void AddRatBossComponents(engine::ComponentList& list);
