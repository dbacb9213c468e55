#include "gui/components.h"

#include "engine/templates/component_list.h"
#include "gui/front/gui_style.h"
#include "gui/cameras/components.h"
#include "gui/hud/components.h"
#include "gui/input/components.h"
#include "gui/main_scene.h"
#include "gui/scene_entry.h"
#include "gui/widgets/components.h"

void AddGuiComponents(engine::ComponentList& list) {
    list.Add<GUIStyle, MainScene, SceneEntry>();
    AddWidgetComponents(list);
    AddInputComponents(list);
    AddCameraComponents(list);
    AddHudComponents(list);
}
