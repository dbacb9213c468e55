#include "windows/smith/gui_craft_mode_tab.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

void GUICraftModeTab::Show() {
    if (IsShown()) return;
    GUIBuildingTab::Show();
    GUIParts::SetShown(upgradeButton, true);
    GUIParts::SetShown(remeltingButton, true);
}

void GUICraftModeTab::Hide() {
    if (!IsShown()) return;
    GUIBuildingTab::Hide();
    GUIParts::SetShown(upgradeButton, false);
    GUIParts::SetShown(remeltingButton, false);
    if (craftTab && craftTab->IsShown()) craftTab->Hide();
}

void GUICraftModeTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, tabBackButton, upgradeButton, remeltingButton, craftTab);
}

void GUICraftModeTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("tabBackButton", tabBackButton);
    fields("upgradeButton", upgradeButton);
    fields("remeltingButton", remeltingButton);
    fields("craftTab", craftTab);
}

void GUICraftModeTab::Created() {
    GUIBuildingTab::Created();
    on_click(upgradeButton, [this] { open_list(GUICraftTab::Mode::Upgrade); });
    on_click(remeltingButton, [this] { open_list(GUICraftTab::Mode::Melt); });
}

void GUICraftModeTab::onBackButtonClick() {
    if (!craftTab || !craftTab->IsShown()) return Hide();
    craftTab->Hide();
    Object().SetActive(true);
    GUIParts::SetActive(text, true);
    GUIParts::SetShown(tabBackButton, true);
}

void GUICraftModeTab::open_list(GUICraftTab::Mode mode) {
    if (!craftTab) return;
    craftTab->Show(mode);
    Object().SetActive(false);
    GUIParts::SetActive(text, false);  // an item's panel would cut through his words
}
