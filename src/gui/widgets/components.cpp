/*
 * Registers the widgets' component types with the engine's list, then hands the same list to the
 * slots and the panels, so that one call covers all three groups.
 */
#include "gui/widgets/components.h"

#include "engine/templates/component_list.h"
#include "gui/widgets/gui_attention_mark.h"
#include "gui/widgets/gui_effects.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_slider.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "gui/widgets/panels/components.h"
#include "gui/widgets/slots/components.h"

void AddWidgetComponents(engine::ComponentList& list) {
    list.Add<GUIInteractableButton, GUITripleStateButton, GUIAttentionMark, GUICharacterEffect>();
    list.AddKinds<SliderAnimation>();
    AddSlotComponents(list);
    AddPanelComponents(list);
}
