#include "gui/components.h"

#include "engine/templates/component_list.h"
#include "gui/cameras/components.h"
#include "gui/front/components.h"
#include "gui/hud/components.h"
#include "gui/input/components.h"
#include "gui/map/components.h"
#include "gui/widgets/components.h"

void AddGuiComponents(engine::ComponentList& list) {
    AddFrontComponents(list);
    AddMapComponents(list);
    AddWidgetComponents(list);
    AddInputComponents(list);
    AddCameraComponents(list);
    AddHudComponents(list);
}
