#pragma once

namespace engine {
class ComponentList;
}

/// The arena, and the challenge of the day.
void AddArenaWindowComponents(engine::ComponentList& list);
