#include "core/animations/components.h"

#include "core/animations/alpha_animations.h"
#include "core/animations/curved_color_animation.h"
#include "core/animations/position_animation.h"
#include "engine/templates/component_list.h"

void AddValueAnimationKinds(engine::ComponentList& list) {
    list.AddKinds<FadeCanvasGroupAnimation, SpriteRenderersAlphaAnimation, TextAlphaAnimation,
                  PositionAnimation, MaterialsColorCurvedAnimation>();
}
