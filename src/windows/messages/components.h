#pragma once

namespace engine {
class ComponentList;
}

/// The windows that tell or ask something.
void AddMessageComponents(engine::ComponentList& list);
