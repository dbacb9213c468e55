/*
 * Asks the player how to pay, in two windows that give the answer as the WindowAction they close
 * with. Neither stores or applies the choice itself. Both set their texts and show their buttons
 * anew at each opening.
 */
#include "windows/menu/gui_store_choice_windows.h"

#include "gui/widgets/gui_parts.h"

void GUIChooseStoreWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("title", title);
    fields("infoText", infoText);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields("infonLocalizationKey", infonLocalizationKey);
    fields("googlePlayButton", googlePlayButton);
    fields("ruStoreButton", ruStoreButton);
}

void GUIChooseStoreWindow::Init() {
    GUIWindow::Init();
    on_click(googlePlayButton, [this] { Hide(WindowAction::ChooseGooglePlay); });
    on_click(ruStoreButton, [this] { Hide(WindowAction::ChooseRuStore); });
    // Closes without an action, which tells a refusal from a choice of store.
    on_click(closeButton, [this] { Hide(); });
}

void GUIChooseStoreWindow::Show() {
    GUIWindow::Show();
    // Set at each opening and not in Init, so that a language changed in between is picked up.
    GUIParts::SetTextKey(title, titleLocalizationKey);
    GUIParts::SetTextKey(infoText, infonLocalizationKey);
    GUIParts::SetShown(closeButton, true);
}

void GUIChooseStoreWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, googlePlayButton, ruStoreButton, closeButton);
}

void GUIPayMethodWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields("oneStepButton", oneStepButton);
    fields("twoStepButton", twoStepButton);
}

// There is no close button here: both buttons of this window leave it with an answer.
void GUIPayMethodWindow::Init() {
    GUIWindow::Init();
    on_click(oneStepButton, [this] { Hide(WindowAction::ChooseOneStepPay); });
    on_click(twoStepButton, [this] { Hide(WindowAction::ChooseTwoStepPay); });
}

void GUIPayMethodWindow::Show() {
    GUIWindow::Show();
    GUIParts::SetTextKey(title, titleLocalizationKey);
    GUIParts::SetShown(oneStepButton, true);
    GUIParts::SetShown(twoStepButton, true);
}

void GUIPayMethodWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    // Both answers are locked together with the window.
    GUIParts::SetDisabled(disabled, oneStepButton, twoStepButton);
}
