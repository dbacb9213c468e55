#pragma once

namespace engine {
class ComponentList;
}

/// The windows of the town and the dungeon.
void AddWindowComponents(engine::ComponentList& list);
