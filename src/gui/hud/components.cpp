#include "gui/hud/components.h"

#include "engine/templates/component_list.h"
#include "gui/hud/attention_mark_base.h"
#include "gui/hud/gui_popup_message_controller.h"

void AddHudComponents(engine::ComponentList& list) {
    list.Add<WorldAttentionMark, GuiPopupMessageController, GUIPopupMessageItem>();
}
