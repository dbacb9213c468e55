#include "gui/components.h"

#include "engine/templates/component_list.h"
#include "gui/cameras/components.h"
#include "gui/front/gui_keyboard.h"
#include "gui/front/gui_style.h"
#include "gui/hud/components.h"
#include "gui/input/components.h"
#include "gui/map/gui_map_level.h"
#include "gui/widgets/components.h"

void AddGuiComponents(engine::ComponentList& list) {
    list.Add<GUIStyle, GUIKeyboard>();
    list.Add<GUIMapLevel, GUIMapPoint, GUIMapImage>();
    AddWidgetComponents(list);
    AddInputComponents(list);
    AddCameraComponents(list);
    AddHudComponents(list);
}
