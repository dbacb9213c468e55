#pragma once

namespace engine {
class ComponentList;
}

namespace platform {

void AddPlatformComponents(engine::ComponentList& list);

}  // namespace platform
