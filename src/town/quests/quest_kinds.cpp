/*
 * Gives some quests an effect on the interface while they run, and picks the class for a quest by
 * its name. The base class calls `setUp` and `onStop`; the kinds here only say what happens then
 * and whether it has to wait for the town.
 */
#include "gui/front/game_gui_base.h"
#include "save/game_lock.h"
#include "town/building_windows.h"
#include "town/quests/quest.h"

// The few quests that do more than wait for their tasks.
namespace {

// Has no `onStop`: the tabs stay unlocked after the quest.
class BlacksmithBuyQuest : public Quest {
    void setUp() override {
        GameLock::SetBuildingMainTabLocked(BuildingType::Blacksmith, false);
        GameLock::SetBuildingTabLocked(BuildingType::Blacksmith, GameLock::BlacksmithTabs::Store, false);
        BuildingWindows::UpdateLocked(BuildingType::Blacksmith);
    }
    bool needsTown() const override { return true; }
};

/// The inventory stays open until it is done.
class InventoryQuest : public Quest {
    // Reached only after a `setUp`, so clearing a quest that never got that far doesn't lift the
    // ban of another.
    void onStop() override { GameGUIBase::SetInventoryCloseForbidden(false, ""); }
};

class DressBootsQuest : public InventoryQuest {
    void setUp() override { GameGUIBase::SetInventoryCloseForbidden(true, "dress_boots_first"); }
    bool needsTown() const override { return true; }
};

// Doesn't ask for the town, so the ban also comes back when the quest is found running in another
// scene.
class DrinkPotionQuest : public InventoryQuest {
    void setUp() override { GameGUIBase::SetInventoryCloseForbidden(true, "drink_potion_first"); }
};

}  // namespace

std::unique_ptr<Quest> Quest::CreateQuest(std::string_view name) {
    if (name == "blacksmith_buy") return std::make_unique<BlacksmithBuyQuest>();
    if (name == "dress_boots") return std::make_unique<DressBootsQuest>();
    if (name == "drink_potion") return std::make_unique<DrinkPotionQuest>();
    return std::make_unique<Quest>();
}
