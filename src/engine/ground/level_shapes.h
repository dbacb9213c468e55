#pragma once

#include <vector>

#include "engine/ground/ground_tiles.h"
#include "engine/scene/layers.h"

namespace engine {

/// What stands still on these layers, as the ground is built from it.
std::vector<GroundShape> LevelShapes(LayerMask layers, LayerMask floor_layers = kAllLayers);

}  // namespace engine
