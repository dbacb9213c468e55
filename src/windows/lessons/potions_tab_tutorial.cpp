/*
 * Puts a bubble on the potions tab a short pause after the inventory opens on some other tab, and
 * is done as soon as the potions are shown.
 */
#include "windows/lessons/potions_tab_tutorial.h"

#include "windows/town/town_gui.h"

void PotionsTabTutorial::init() {
    TownGUI::EventInventoryOpen().Connect(connections, [this] {
        TownGUI::InventoryTab() == GUIInventoryTabType::Potions ? Done() : begin_pause();
    });
    TownGUI::EventInventoryTabChanged().Connect(connections, [this](GUIInventoryTabType tab) {
        if (tab == GUIInventoryTabType::Potions) Done();
    });
    TownGUI::EventInventoryClosed().Connect(connections, [this] { take_hint_back(); });
}

void PotionsTabTutorial::update_stage() {
    TownGUI::ShowHelpMessage("tutorial.town_potions.potions_tab", TownGUI::HelpMessageMode::PotionsTab,
                             false);
}

void PotionsTabTutorial::take_hint_back() {
    // During the pause no bubble of this lesson is up yet, and hiding one would take away somebody
    // else's.
    if (is_entered()) {
        TownGUI::HideHelpMessage();
        TownGUI::HideHelpMessageAttentionMark(TownGUI::HelpMessageMode::PotionsTab);
    }
    cancel_pause();
}
