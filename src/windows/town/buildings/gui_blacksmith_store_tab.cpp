/*
 * Leads from a choice of two buttons to the store's list or to the notice that selling is locked,
 * and back again. `open_list` switches this tab's object off but leaves `IsShown` true, so the
 * back button is still handled here: from the list it returns to the choice, otherwise it hides
 * the tab. The notice returns to the choice through its close event.
 */
#include "windows/town/buildings/gui_blacksmith_store_tab.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "save/game_lock.h"

void GUIBlacksmithStoreTab::Show() {
    // An open list counts as shown too, so another `Show` doesn't throw the player back to the
    // choice.
    if (!IsShown()) show_choice();
}

void GUIBlacksmithStoreTab::Hide() {
    if (!IsShown()) return;
    GUIParts::SetShown(storeTab, false);
    // When hiding the notice fires its close event, `show_choice` brings the two buttons back, so
    // they are hidden only after it.
    GUIParts::SetShown(sellLockedTab, false);
    GUIParts::SetShown(buyStoreButton, false);
    GUIParts::SetShown(sellStoreButton, false);
    GUIBuildingTab::Hide();  // last: the main tab then takes the smith's words over
}

void GUIBlacksmithStoreTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, storeTab, sellLockedTab, buyStoreButton, sellStoreButton);
}

void GUIBlacksmithStoreTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("buyStoreButton", buyStoreButton);
    fields("sellStoreButton", sellStoreButton);
    fields("storeTab", storeTab);
    fields("sellLockedTab", sellLockedTab);
}

void GUIBlacksmithStoreTab::Created() {
    GUIBuildingTab::Created();
    on_click(buyStoreButton, [this] { open_list(StoreMode::Buy); });
    on_click(sellStoreButton, [this] { open_list(StoreMode::Sell); });
    if (sellLockedTab) sellLockedTab->EventClose().Connect(connections, [this] { show_choice(); });
}

void GUIBlacksmithStoreTab::onBackButtonClick() {
    if (!storeTab || !storeTab->IsShown()) return Hide();
    // The list goes first: its `Hide` switches off the text and back button, which the tabs may
    // share, and `show_choice` switches them on again.
    storeTab->Hide();
    show_choice();
}

void GUIBlacksmithStoreTab::open_list(StoreMode mode) {
    const bool is_refused = mode == StoreMode::Sell && GameLock::IsLocked(GameLock::Feature::Sell);
    Object().SetActive(false);
    GUIParts::SetActive(text, false);  // an item's panel would cut through his words
    setBackButtonActive(!is_refused);
    if (is_refused)
        GUIParts::SetShown(sellLockedTab, true);
    else if (storeTab)
        storeTab->Show(mode);
}

void GUIBlacksmithStoreTab::show_choice() {
    GUIBuildingTab::Show();
    setBackButtonActive(true);
    GUIParts::SetShown(buyStoreButton, true);
    GUIParts::SetShown(sellStoreButton, true);
}
