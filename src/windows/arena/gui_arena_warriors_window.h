#pragma once

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "windows/arena/gui_arena_tab.h"
#include "windows/arena/gui_warriors_prize_tab.h"

/// The choice of fights as it is offered in the ring, with the way back to the town.
class GUIArenaContinueTab : public GUIArenaTab {
public:
    void Show() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void show_purse();

    engine::Ref<GUIInteractableButton> toTown;
    engine::Ref<engine::Text> goldText, diamondsText;  // the ring's hud has none
};

/// After a fight: first its prize, then the next fight or the town.
class GUIArenaWarriorsWindow : public GUIWindow {
public:
    void Init() override;
    void Show() override;
    /// From the prize it goes on to the fights; from those to the town, unless one has been chosen.
    void Hide() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;

    void Describe(engine::Fields& fields) override;

private:
    void on_prize_closed();
    void on_continue_closed();

    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<GUIWarriorsPrizeTab> prizeTab;
    engine::Ref<GUIArenaContinueTab> continueTab;

    bool is_prize_shown = false;
    bool to_town_after_close = true;
};
