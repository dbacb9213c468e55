#include "engine/drawing/components.h"

#include "engine/drawing/camera.h"
#include "engine/drawing/lights.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/shape.h"
#include "engine/drawing/sprite_shape.h"
#include "engine/drawing/world_text.h"
#include "engine/templates/component_list.h"

namespace engine {

void AddDrawingComponents(ComponentList& list) {
    list.Add<Camera, PointLight, SunLight, Atmosphere>();
    list.Add<Shape, SkinnedShape, SpriteShape, WorldText, Particles>();
}

}  // namespace engine
