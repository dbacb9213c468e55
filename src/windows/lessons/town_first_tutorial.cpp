/*
 * Leads the hero through his first visit, stage by stage. update_stage() shows or starts what a
 * stage needs; the handlers from listen() and the callback in start_quest() notice what he has
 * done and go on to the next stage. Many of them look at the current stage first, since one kind
 * of window serves several stages. Because saved_stage() may save another stage than the current
 * one, init() has to give back what the passed stages had handed out. The lesson ends when he
 * opens the gate's window.
 */
#include "windows/lessons/town_first_tutorial.h"

#include "engine/scene/scene.h"
#include "gui/cameras/town_camera.h"
#include "save/game_lock.h"
#include "save/one_write.h"
#include "town/quests/quest_manager.h"
#include "town/stores/stores_manager.h"
#include "town/town_building.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/hero/gui_inventory_window.h"
#include "windows/town/town_gui.h"

namespace {

using StoresManager::StoreType;

// Each name is needed twice: init() clears what a save game holds of the quest, and update_stage()
// starts it afresh.
constexpr std::string_view kDressQuest = "dress_boots", kDungeonQuest = "do_level_tutorial";
/// By help position.
constexpr std::string_view kInventoryOverview[] = {"this_is_inventory",
                                                   "this_is_weapons",
                                                   "this_is_items",
                                                   "this_is_gems",
                                                   "tutorial.town1.inventory.potions",
                                                   "this_is_weight",
                                                   "this_is_character_button",
                                                   "this_is_stats_button"};

// Called in its own stage, by init() when the lesson goes on beyond that stage, and by Done(), so
// it has to bear being repeated.
void give_inventory() {
    GameLock::SetLocked(GameLock::Feature::Inventory, false);
    TownGUI::ShowInventoryButton();
}

/// Nobody else fills the stores of this lesson before their time.
void fill_when_empty(StoreType type) {
    StoresManager::Store& store = *StoresManager::GetStore(type);
    // Goods that are already there stay, so entering the stage again after a load doesn't change
    // what is on offer.
    if (store.NumItems() == 0) store.UpdateItems();
}

}  // namespace

// Opens everything itself, even the gate, the store tab and the inventory that stages have opened
// before, so the result doesn't depend on the stages he has come through.
void TownFirstTutorial::Done() {
    // Declared first, so that it lives until all the steps below are through, the base's Done()
    // included.
    const PlayerProfile::OneWrite whole_end;
    tear_down();
    set_building_locked(BuildingType::Gate, false);
    set_building_locked(BuildingType::Blacksmith, false);
    open_tab(BuildingType::Blacksmith, GameLock::BlacksmithTabs::Blacksmith);
    open_tab(BuildingType::Blacksmith, GameLock::BlacksmithTabs::Store);
    open_tab(BuildingType::Store, GameLock::StoreTabs::Store);
    using enum GameLock::Feature;
    for (const GameLock::Feature feature : {StoreRefresh, Sell, Minimap}) GameLock::SetLocked(feature, false);
    give_inventory();
    // The overview of the inventory has a bubble for the potions, so the separate lesson about
    // their tab is not needed any more.
    TutorialManager::DoneTutorial(TutorialType::PotionsTab);
    TownTutorial::Done();
}

void TownFirstTutorial::init() {
    inventory_overview_index = 0;
    // During the lesson both shops use stores of their own, which update_stage() fills;
    // clearState() puts the usual ones back.
    TownGUI::SetBlacksmithStoreType(StoreType::BlacksmithTutorial);
    TownGUI::SetMainStoreType(StoreType::OrdinaryTutorial);
    TownGUI::HideHUD();
    TownGUI::ShowMenuButton();
    TownGUI::SetNeedShowHello(true);
    // A save from GuardBuyPotion, for example, comes back behind the stage that gives him the
    // button. In ShowInventoryButton itself update_stage() does it.
    if (stage > Stage::ShowInventoryButton) give_inventory();
    QuestManager::ClearQuestState(kDressQuest);  // one from the save game would never show its bubble
    // An older save game has it from his arrival on.
    if (stage < Stage::ClickToGate) QuestManager::ClearQuestState(kDungeonQuest);
    listen();
}

void TownFirstTutorial::clearState() {
    // This connection is kept apart from the others. Left alone, the end of a quest could still
    // move a lesson that has been put away.
    quest_connection.DisconnectAll();
    TownGUI::SetBlacksmithStoreType(StoreType::Blacksmith);
    TownGUI::SetMainStoreType(StoreType::Ordinary);
    TownGUI::SetInventoryCloseForbidden(false, "");
    TownGUI::SetTutorialSwipeShown(false);
    TownGUI::HideHelpMessageAttentionMark(inventory_overview_index);
    TownGUI::HideHelpMessage();
}

// Runs whenever a stage is entered, which includes coming back to the town in the middle of it, so
// a case must stand being run twice.
void TownFirstTutorial::update_stage() {
    switch (stage) {
        case Stage::HelloDialog:
            for (TownCamera* camera : engine::Scene::FindAll<TownCamera>())
                camera->SetCameraToBuilding(BuildingType::Gate);
            return guard_says("guard_info", TownerMode::Normal);
        case Stage::HelpWindow:
            return TownGUI::ShowHelpMessage("town_help_window_1");
        case Stage::LookAroundTown:
            TownGUI::SetNeedShowHello(true);
            start_quest("look_around_town", Stage::GuardBuyBoots);
            // The hint goes when he selects a building other than the gate, or at the latest when
            // the quest is done.
            return TownGUI::SetTutorialSwipeShown(true);
        case Stage::GuardBuyBoots:
            return guard_says("guard_task", TownerMode::Task);
        case Stage::GuardGiveMoney:
            return guard_pays();
        case Stage::BuyBootsQuest:
            fill_when_empty(StoreType::BlacksmithTutorial);
            return start_quest("blacksmith_buy", Stage::ShowInventoryButton);
        case Stage::ShowInventoryButton:
            return give_inventory();
        case Stage::OpenInventory:
            return TownGUI::ShowHelpMessage(kInventoryOverview[0], TownGUI::HelpMessageMode::Inventory,
                                            false);
        case Stage::InventoryOverview:
            // Entry 0 is the bubble of OpenInventory, so the round inside the window runs from 1
            // to 7.
            inventory_overview_index = 1;
            return show_overview();
        case Stage::DressBootsQuest:
            for (auto* inventory : engine::Scene::FindAll<GUIInventoryWindow>())
                inventory->ShowTab(GUIInventoryTabType::Weapons);
            TownGUI::SetInventoryCloseForbidden(false, "");  // from here on the quest holds it open
            return start_quest(kDressQuest, Stage::CloseInventory);
        case Stage::GuardBuyPotion:
            return guard_says("guard_potion_task");
        case Stage::BuyPotionQuest:
            fill_when_empty(StoreType::OrdinaryTutorial);
            open_tab(BuildingType::Store, GameLock::StoreTabs::Store);
            return start_quest("buy_potion", Stage::GuardYouAreReady);
        case Stage::GuardYouAreReady:
            return guard_says("guard_you_are_ready");
        case Stage::GateHelpMessage:
            return TownGUI::ShowHelpMessage("click_to_gate");
        case Stage::ClickToGate:
            // The gate stays shut until this stage, since opening its window is what ends the
            // lesson.
            set_building_locked(BuildingType::Gate, false);
            return QuestManager::StartQuest(kDungeonQuest, true);
        default:
            return;  // an event leads on
    }
}

// Other stages wait until no window is shown. These take place inside the inventory and would wait
// for as long as it is open.
bool TownFirstTutorial::plays_in_a_window() const {
    return stage >= Stage::InventoryOverview && stage <= Stage::CloseInventory;
}

TownFirstStage TownFirstTutorial::saved_stage() const {
    // Once the stage is entered the gold has been paid, and loading the same stage again would pay
    // it twice.
    if (waits_in(Stage::GuardGiveMoney)) return Stage::BuyBootsQuest;
    // The steps inside the inventory can't be taken up in the middle, so he begins again at its
    // button: stage 9, DressBootsQuest, is saved as 6.
    if (stage >= Stage::OpenInventory && stage <= Stage::DressBootsQuest) return Stage::ShowInventoryButton;
    // Here the quest is done and only the closing of the window is missing, so a load goes
    // straight on to the guard.
    return stage == Stage::CloseInventory ? Stage::GuardBuyPotion : stage;
}

void TownFirstTutorial::listen() {
    // All the guard's speeches report through this one event; the first stage in each call decides
    // which of them leads on.
    WindowEvent& speech = TownGUI::EventTownerWindowAction();
    go_on_after(speech, Stage::HelloDialog, Stage::HelpWindow);
    go_on_after(speech, Stage::GuardBuyBoots, Stage::GuardGiveMoney);
    go_on_after(speech, Stage::GuardBuyPotion, Stage::BuyPotionQuest);
    go_on_after(speech, Stage::GuardYouAreReady, Stage::GateHelpMessage);
    go_on_after(TownGUI::EventRewardMessageWindowAction(), Stage::GuardGiveMoney, Stage::BuyBootsQuest);
    on_window(TownGUI::EventHelpMessageWindowAction(), WindowAction::YesClicked, [this] { on_help_ok(); });

    // The end of the animation is the usual way on. If he opens the inventory sooner,
    // on_inventory_open() skips OpenInventory.
    TownGUI::EventInventoryButtonAnimation().Connect(
        connections, [this](AnimationBase::AnimationAction action) {
            if (action == AnimationBase::AnimationAction::Ended && waits_in(Stage::ShowInventoryButton))
                go_to_stage(Stage::OpenInventory);
        });
    TownGUI::EventInventoryOpen().Connect(connections, [this] { on_inventory_open(); });
    TownGUI::EventItemInfoOpen().Connect(connections, [this] {
        if (stage == Stage::DressBootsQuest) TownGUI::HideHelpMessage();
    });
    TownGUI::EventInventoryClosed().Connect(connections, [this] {
        if (stage == Stage::CloseInventory) go_to_stage(Stage::GuardBuyPotion);
    });

    for (TownCamera* camera : engine::Scene::FindAll<TownCamera>())
        camera->EventSelectedChanged().Connect(connections, [this](TownBuilding* selected) {
            // His way began at the gate.
            if (stage == Stage::LookAroundTown && selected->Type() != BuildingType::Gate)
                TownGUI::SetTutorialSwipeShown(false);
        });
    TownGUI::EventBuildingAction().Connect(connections, [this](BuildingType building, WindowAction action) {
        if (stage == Stage::ClickToGate && building == BuildingType::Gate && action == WindowAction::Opened)
            Done();
    });
}

void TownFirstTutorial::start_quest(std::string_view name, Stage when_done) {
    // One quest is awaited at a time, so the connection to an earlier one is cut before the next
    // is made.
    quest_connection.DisconnectAll();
    QuestManager::StartAndAwait(name, quest_connection, [this, when_done] {
        if (stage == Stage::LookAroundTown) TownGUI::SetTutorialSwipeShown(false);
        go_to_stage(when_done);
        // None of the four stages that follow a quest starts one itself. If one did and were
        // entered at once, this line would cut its new connection.
        quest_connection.DisconnectAll();
    });
}

void TownFirstTutorial::show_overview() {
    TownGUI::ShowHelpMessage(kInventoryOverview[inventory_overview_index], inventory_overview_index, true);
}

void TownFirstTutorial::on_help_ok() {
    // An OK during the pause before a stage can't be meant for a bubble of that stage, and must
    // not lead on.
    if (!is_entered()) return;
    if (stage == Stage::InventoryOverview) {
        TownGUI::HideHelpMessageAttentionMark(inventory_overview_index);
        // Compared before it is raised, so the index remains a valid help position for
        // clearState(). At 6 it becomes 7 and the last bubble comes; at 7 the overview is over and
        // the code below goes on.
        if (inventory_overview_index + 1 < std::ssize(kInventoryOverview)) {
            ++inventory_overview_index;
            return show_overview();
        }
    }
    TownGUI::HideHelpMessage();
    // In the remaining stages an OK just closes the message.
    if (stage == Stage::HelpWindow)
        go_to_stage(Stage::LookAroundTown);
    else if (stage == Stage::InventoryOverview)
        go_to_stage(Stage::DressBootsQuest);
    else if (stage == Stage::GateHelpMessage)
        go_to_stage(Stage::ClickToGate);
}

void TownFirstTutorial::on_inventory_open() {
    // ShowInventoryButton counts too, because he may be quicker than the animation. In later
    // stages, opening the inventory must not start the overview again.
    if (stage != Stage::ShowInventoryButton && stage != Stage::OpenInventory) return;
    TownGUI::HideHelpMessage();
    TownGUI::HideHelpMessageAttentionMark(TownGUI::HelpMessageMode::Inventory);
    TownGUI::SetInventoryCloseForbidden(true, "");  // the OK of a message would count as the overview's
    go_to_stage(Stage::InventoryOverview);
}
