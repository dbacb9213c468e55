#include "gui/components.h"

#include "engine/templates/component_list.h"
#include "gui/animations/alpha_animations.h"
#include "gui/animations/curved_color_animation.h"
#include "gui/animations/position_animation.h"
#include "gui/main_scene.h"
#include "gui/scene_entry.h"

void AddGuiComponents(engine::ComponentList& list) {
    list.Add<MainScene, SceneEntry>();
    list.AddKinds<FadeCanvasGroupAnimation, SpriteRenderersAlphaAnimation, TextAlphaAnimation,
                  PositionAnimation, MaterialsColorCurvedAnimation>();
}
