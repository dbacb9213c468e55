#pragma once

namespace engine {
class ComponentList;
}

void AddValueAnimations(engine::ComponentList& list);
