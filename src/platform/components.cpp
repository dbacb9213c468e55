#include "platform/components.h"

#include "engine/templates/component_list.h"
#include "platform/test_windows.h"

namespace platform {

void AddPlatformComponents(engine::ComponentList& list) {
    list.Add<TestWindow>();
}

}  // namespace platform
