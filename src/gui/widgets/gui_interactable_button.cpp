/*
 * Keeps a button's label, paleness and clicks together. The label is written from `textKey` on
 * creation and again on each `Show`, so a text set through `SetText` lasts only until then.
 */
#include "gui/widgets/gui_interactable_button.h"

#include "core/texts/localization.h"
#include "engine/templates/fields.h"

void GUIInteractableButton::Show() {
    GUIButtonBase::Show();
    SetText(textKey);
}

void GUIInteractableButton::Show(std::string_view lang) {
    GUIButtonBase::Show();
    // The given language applies to this one writing; `textKey` stays, and a plain `Show` goes
    // back to the usual translation.
    if (text) text->SetContent(Localization::Translate(textKey, lang, textKey));
}

void GUIInteractableButton::SetDisabled(bool disabled) {
    if (button) button->SetInteractable(!disabled);
    SetFakeDisabled(disabled);
}

void GUIInteractableButton::SetFakeDisabled(bool disabled) {
    // Touches only the alpha, so the button still takes clicks. Without a canvas group nothing
    // changes.
    if (canvasGroup) canvasGroup->SetAlpha(disabled ? disabledAlpha : normalAlpha);
}

void GUIInteractableButton::SetText(std::string_view key) {
    if (text) text->SetContent(Localization::Translated(key));
}

void GUIInteractableButton::Describe(engine::Fields& fields) {
    GUIButtonBase::Describe(fields);
    fields("button", button);
    fields("text", text);
    fields("textKey", textKey);
    fields.Optional("canvasGroup", canvasGroup);
    fields("normalAlpha", normalAlpha);
    fields("disabledAlpha", disabledAlpha);
}

void GUIInteractableButton::Created() {
    SetText(textKey);
    if (button) button->Clicked().Connect(connections, [this] { event_click.Run(); });
}
