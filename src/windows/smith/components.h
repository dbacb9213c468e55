#pragma once

namespace engine {
class ComponentList;
}

/// The smith's tabs, and the windows in which he works.
void AddSmithWindowComponents(engine::ComponentList& list);
