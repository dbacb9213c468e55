#pragma once

namespace engine {
class ComponentList;
}

/// The places in which items are shown.
void AddSlotComponents(engine::ComponentList& list);
