#include "gui/components.h"

#include "engine/templates/component_list.h"
#include "gui/front/gui_style.h"
#include "gui/main_scene.h"
#include "gui/scene_entry.h"

void AddGuiComponents(engine::ComponentList& list) {
    list.Add<GUIStyle, MainScene, SceneEntry>();
}
