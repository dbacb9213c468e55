/*
 * Shows and hides a button through one helper, which keeps the flag behind `IsShown` in step with
 * the object it switches: `rootObject`, or its own object without one.
 */
#include "gui/widgets/gui_button_base.h"

#include "engine/templates/fields.h"

void GUIButtonBase::Show() {
    set_shown(true);
}

void GUIButtonBase::Hide() {
    set_shown(false);
}

void GUIButtonBase::Describe(engine::Fields& fields) {
    fields.Optional("rootObject", rootObject);
}

void GUIButtonBase::set_shown(bool shown) {
    is_shown = shown;
    (rootObject ? *rootObject : Object()).SetActive(shown);
}
