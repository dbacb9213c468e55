#include "windows/components.h"

#include "engine/templates/component_list.h"
#include "windows/gui_advice_screen.h"

void AddWindowComponents(engine::ComponentList& list) {
    list.Add<GUIAdviceScreen>();
}
