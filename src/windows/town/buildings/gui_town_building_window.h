#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "gui/front/gui_window.h"
#include "rules/building_type.h"
#include "windows/town/buildings/gui_building_tab.h"

/// The inside of a house. Its main tab has a button for each of the others, and closing one of those leads
/// back to it. In its place the keeper may first greet the hero, or send him away.
class GUITownBuildingWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    /// On this tab, unless the keeper greets or the building is locked. On the main tab if there is no such.
    void Show(std::int32_t tab_index);
    /// Its tabs stay shown until the next `Show`. Whoever leaves during the greeting has been greeted as
    /// well: he wouldn't know why his visit doesn't count.
    void Hide() override;
    void SetDisabled(bool disabled) override;

    /// Reads the building's locks. One that has no locked tab to show holds nobody back.
    void UpdateLocked(BuildingType building);
    void SetNeedShowHello(bool need) { need_show_hello_tab = need; }
    void SetCloseButtonVisible(bool visible);
    /// With the tab's index, also when it is locked.
    GameEvent::Event<std::int32_t>& EventTabOpened() { return event_tab_opened; }

    void Describe(engine::Fields& fields) override;

private:
    /// A button of the main tab, and what it opens.
    struct ButtonTab {
        engine::Ref<GUIInteractableButton> button;
        engine::Ref<GUIBuildingTab> tab;
        engine::Ref<GUIBuildingTab> lockedTab;  // may be absent
        bool is_locked = false;

        void SetLocked(bool locked) { is_locked = locked && lockedTab; }
        void ShowButton() const;
        void ShowTab() const;
        void HideTab() const;
        void Describe(engine::Fields& fields);
    };

    /// The tab that stands in the place of all others now, if any.
    GUIBuildingTab* tab_at_the_door() const;
    void hide_tabs_but(const GUIBuildingTab* kept);
    void show_main_tab();
    void show_tab(std::size_t index);
    void on_hello_closed();

    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<GUIBuildingTab> mainTab;
    engine::Ref<GUIBuildingTab> helloTab, lockedTab;  // may be absent
    std::vector<ButtonTab> tabs;                      // in the order of the game's locks

    bool need_show_hello_tab = false;
    bool is_main_locked = false;
    bool is_arranging = false;  // tabs that close meanwhile were not closed by the player
    GameEvent::EventInvoker<std::int32_t> event_tab_opened;
};
