#pragma once

namespace engine {
class ComponentList;
}

/// The town's front and its own windows.
void AddTownWindowComponents(engine::ComponentList& list);
