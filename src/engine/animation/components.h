#pragma once

namespace engine {

class ComponentList;

void AddAnimationComponents(ComponentList& list);

}  // namespace engine
