#include "engine/interface/components.h"

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/image.h"
#include "engine/interface/layout.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/text.h"
#include "engine/templates/component_list.h"

namespace engine {

void AddInterfaceComponents(ComponentList& list) {
    list.Add<Rectangle, Canvas, CanvasGroup, RectMask>();
    list.Add<Image, Text>();
    list.Add<RowLayout, ColumnLayout, GridLayout, Fitter>();
    list.Add<Button, Toggle, Slider, ScrollView, PointerTrigger>();
}

}  // namespace engine
