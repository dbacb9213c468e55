#include "windows/town/buildings/gui_town_building_window.h"

#include <utility>

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "save/game_lock.h"

void GUITownBuildingWindow::Init() {
    GUIWindow::Init();
    const auto on_close = [this](GUIBuildingTab* tab, auto handler) {
        if (!tab) return;
        tab->EventClose().Connect(connections, [this, handler] {
            if (!is_arranging) handler();
        });
    };
    on_click(closeButton, [this] { HideIfOpen(); });
    on_close(helloTab, [this] { on_hello_closed(); });
    on_close(lockedTab, [this] { HideIfOpen(); });
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        on_click(tabs[i].button, [this, i] { show_tab(i); });
        on_close(tabs[i].tab, [this] { show_main_tab(); });
        on_close(tabs[i].lockedTab, [this] { show_main_tab(); });
    }
}

void GUITownBuildingWindow::Show() {
    Show(static_cast<std::int32_t>(tabs.size()));
}

void GUITownBuildingWindow::Show(std::int32_t tab_index) {
    GUIWindow::Show();
    GUIBuildingTab* const at_the_door = tab_at_the_door();
    hide_tabs_but(at_the_door);
    if (at_the_door) return at_the_door->Show();
    if (tab_index < 0 || tab_index >= std::ssize(tabs)) return show_main_tab();
    show_tab(static_cast<std::size_t>(tab_index));
}

void GUITownBuildingWindow::Hide() {
    GUIWindow::Hide();
    if (helloTab && helloTab->IsShown() && std::exchange(need_show_hello_tab, false))
        runActionEvent(WindowAction::HelloReaded);
    GameGUIBase::HideItemInfoWindow();
    GameGUIBase::HideTrainingInfoWindow();
}

void GUITownBuildingWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton);
    for (const ButtonTab& entry : tabs)
        GUIParts::SetDisabled(disabled, entry.button, entry.tab, entry.lockedTab);
}

void GUITownBuildingWindow::UpdateLocked(BuildingType building) {
    is_main_locked = GameLock::GetBuildingMainTabLocked(building);
    for (std::size_t i = 0; i < tabs.size(); ++i)
        tabs[i].SetLocked(GameLock::GetBuildingTabLocked(building, static_cast<int>(i)));
}

void GUITownBuildingWindow::SetCloseButtonVisible(bool visible) {
    GUIParts::SetShown(closeButton, visible);
}

void GUITownBuildingWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("mainTab", mainTab);
    fields.Optional("helloTab", helloTab);
    fields.Optional("lockedTab", lockedTab);
    fields("tabs", tabs);
}

void GUITownBuildingWindow::ButtonTab::ShowButton() const {
    GUIParts::SetShown(button, !tab || tab->IsOfUse());
}

void GUITownBuildingWindow::ButtonTab::ShowTab() const {
    GUIParts::SetShown(is_locked ? lockedTab : tab, true);
}

void GUITownBuildingWindow::ButtonTab::HideTab() const {
    GUIParts::SetShown(tab, false);
    GUIParts::SetShown(lockedTab, false);
}

void GUITownBuildingWindow::ButtonTab::Describe(engine::Fields& fields) {
    fields("button", button);
    fields("tab", tab);
    fields.Optional("lockedTab", lockedTab);
}

GUIBuildingTab* GUITownBuildingWindow::tab_at_the_door() const {
    if (need_show_hello_tab && helloTab) return helloTab;
    return is_main_locked ? lockedTab.Get() : nullptr;
}

void GUITownBuildingWindow::hide_tabs_but(const GUIBuildingTab* kept) {
    is_arranging = true;
    for (const ButtonTab& entry : tabs) entry.HideTab();
    for (GUIBuildingTab* tab : {mainTab.Get(), helloTab.Get(), lockedTab.Get()})
        if (tab && tab != kept) tab->Hide();
    is_arranging = false;
}

void GUITownBuildingWindow::show_main_tab() {
    GUIParts::SetShown(mainTab, true);
    for (const ButtonTab& entry : tabs) entry.ShowButton();
}

void GUITownBuildingWindow::show_tab(std::size_t index) {
    GUIParts::SetShown(mainTab, false);
    event_tab_opened.Run(static_cast<std::int32_t>(index));
    tabs[index].ShowTab();
}

void GUITownBuildingWindow::on_hello_closed() {
    need_show_hello_tab = false;
    if (GUIBuildingTab* const locked = tab_at_the_door())
        locked->Show();
    else
        show_main_tab();
    runActionEvent(WindowAction::HelloReaded);
}
