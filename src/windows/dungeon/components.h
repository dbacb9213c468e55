#pragma once

namespace engine {
class ComponentList;
}

/// The windows of a run.
void AddDungeonWindowComponents(engine::ComponentList& list);
