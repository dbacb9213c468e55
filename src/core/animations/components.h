#pragma once

namespace engine {
class ComponentList;
}

/// The animations that a component can hold as an embedded object.
void AddValueAnimationKinds(engine::ComponentList& list);
