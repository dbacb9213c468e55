#include "gui/widgets/slots/gui_slot_button.h"

#include <utility>

#include "engine/templates/fields.h"

void GUISlotButton::Describe(engine::Fields& fields) {
    fields.Optional("attentionMarkPosition", attentionMarkPosition);
}

void GUISlotButton::Created() {
    if (auto* button = Object().Find<engine::Button>())
        button->Clicked().Connect(connections, [this] { on_click(); });
}

void GUISlotButton::SetDisabled(bool disabled) {
    if (auto* button = Object().Find<engine::Button>()) button->SetInteractable(!disabled);
}

void GUISlotButton::AddMark(GUIAttentionMark& new_mark) {
    mark = new_mark;
    new_mark.Object().AttachTo(attentionMarkPosition ? *attentionMarkPosition : Object());
    engine::Rectangle::For(new_mark.Object()).SetAnchoredPosition({0, 0});
    new_mark.SetActive(true);
}

GUIAttentionMark* GUISlotButton::RemoveMark() {
    GUIAttentionMark* worn = std::exchange(mark, nullptr);
    if (worn) worn->SetActive(false);
    return worn;
}
