/*
 * Lets the guard or a keeper speak, in one text or in pages. Each Show stores the mode, places the
 * speaker and returns to the main part; the mode then settles the OK button's label, its effect
 * and whether the info button is there. The main part and the info tab replace each other, and the
 * tab's close event leads back.
 */
#include "windows/town/gui_towner_window.h"

#include "gui/widgets/gui_parts.h"
#include "windows/town/town_gui.h"

void GUITownerWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { HideIfOpen(); });
    on_click(okButton, [this] { on_ok_button_click(); });
    on_click(infoButton, [this] { show_info(); });
    if (infoTab) infoTab->EventClose().Connect(connections, [this] { show_main_part(); });
}

void GUITownerWindow::Show(std::string_view text_key, ImageMode image_mode, Mode new_mode,
                           BuildingType person) {
    Show();
    mode = new_mode;
    // Pages of an earlier speech would otherwise be turned by the OK button after a single text.
    text_keys.clear();
    show_speaker(image_mode, person);
    GUIParts::SetTextKey(text, text_key);
    GUIParts::SetShown(infoTab, false);
    show_main_part();
}

void GUITownerWindow::Show(std::span<const std::string_view> keys, ImageMode image_mode, Mode new_mode,
                           BuildingType person) {
    // The keys are stored after this call because it clears them. An empty list shows an empty
    // text, and the check is needed since front is undefined on an empty span.
    Show(keys.empty() ? "" : keys.front(), image_mode, new_mode, person);
    text_keys.assign(keys.begin(), keys.end());
    current_key = 0;
}

void GUITownerWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, okButton, infoButton);
}

void GUITownerWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("image", image);
    fields("guardSprite", guardSprite);
    fields("buldingPersons", buldingPersons);
    fields("guardPosition", guardPosition);
    fields("personPosition", personPosition);
    fields("text", text);
    fields("closeButton", closeButton);
    fields("infoButton", infoButton);
    fields("okButton", okButton);
    fields("okButtonDefaultTextKey", okButtonDefaultTextKey);
    fields("okButtonAgreeTextKey", okButtonAgreeTextKey);
    fields("okButtonIAPTextKey", okButtonIAPTextKey);
    fields("infoTab", infoTab);
}

void GUITownerWindow::show_speaker(ImageMode image_mode, BuildingType person) {
    if (!image) return;
    // A keeper needs both the mode and a known building; in other cases the guard's place and
    // sprite are used.
    const bool is_keeper = image_mode == ImageMode::BuildingPerson && person != BuildingType::Unknown;
    engine::Rectangle::For(image->Object()).SetAnchoredPosition(is_keeper ? personPosition : guardPosition);
    // Without a portrait the image keeps the sprite that it had.
    if (const auto portrait = is_keeper ? FindPortrait(buldingPersons, person) : guardSprite)
        image->SetSprite(portrait);
}

void GUITownerWindow::show_main_part() {
    GUIParts::SetActive(text, true);
    GUIParts::SetShown(infoButton, mode == Mode::Normal);
    if (!okButton) return;
    okButton->SetTextKey(mode == Mode::IAP    ? okButtonIAPTextKey
                         : mode == Mode::Task ? okButtonAgreeTextKey
                                              : okButtonDefaultTextKey);
    // Needed on the way back from the info tab, as show_info hides the button.
    okButton->Show();
}

void GUITownerWindow::show_info() {
    GUIParts::SetActive(text, false);
    GUIParts::SetShown(infoButton, false);
    GUIParts::SetShown(okButton, false);
    GUIParts::SetShown(infoTab, true);
}

void GUITownerWindow::on_ok_button_click() {
    // The window shows itself again in Text mode, so the next click passes both mode checks and,
    // with the pages cleared, closes it.
    if (mode == Mode::Task)
        return Show("guard_give_money", ImageMode::Guard, Mode::Text, BuildingType::Unknown);
    if (mode == Mode::IAP) {
        // First, since a holiday may answer the call for the offers through this very window.
        HideIfOpen();
        return TownGUI::ShowSpecials();
    }
    // With three keys two clicks turn to keys 1 and 2, and the third finds 3 >= 3 and closes.
    // Adding on the left also copes with an empty list, where size minus one would wrap around.
    if (current_key + 1 >= text_keys.size()) return HideIfOpen();
    GUIParts::SetTextKey(text, text_keys[++current_key]);
}
