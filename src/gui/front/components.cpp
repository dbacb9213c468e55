#include "gui/front/components.h"

#include "engine/templates/component_list.h"
#include "gui/front/gui_keyboard.h"
#include "gui/front/gui_style.h"

void AddFrontComponents(engine::ComponentList& list) {
    list.Add<GUIStyle, GUIKeyboard>();
}
