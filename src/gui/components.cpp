#include "gui/components.h"

#include "engine/templates/component_list.h"
#include "gui/animations/fade_canvas_group_animation.h"

void AddGuiComponents(engine::ComponentList& list) {
    list.AddKinds<FadeCanvasGroupAnimation>();
}
