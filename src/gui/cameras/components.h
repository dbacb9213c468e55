/*
 * Declares the call that adds the camera components to a list.
 */
#pragma once

namespace engine {
class ComponentList;
}

void AddCameraComponents(engine::ComponentList& list);
