#include "windows/town/town_gui.h"

#include "characters/game_player.h"
#include "core/sound/sound_manager.h"
#include "engine/app/app.h"
#include "engine/input/input.h"
#include "gui/widgets/gui_parts.h"
#include "gui/widgets/slots/gui_iap_store_currency_slot.h"
#include "items/inventory/potion_slot_manager.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "town/building_windows.h"
#include "town/quests/quest_manager.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

constexpr std::string_view kFirstQuest = "do_level_tutorial";

/// The intro locks everything, and the town has no lessons that would open it.
void unlock_town() {
    using enum GameLock::Feature;
    for (const GameLock::Feature feature : {Inventory, StoreRefresh, Sell, Minimap})
        GameLock::SetLocked(feature, false);
    GameLock::SetBuildingMainTabLocked(BuildingType::Gate, false);
    GameLock::SetBuildingTabLocked(BuildingType::Store, GameLock::StoreTabs::Store, false);
    GameLock::SetBuildingTabLocked(BuildingType::Blacksmith, GameLock::BlacksmithTabs::Blacksmith, false);
}

void save_player() {
    if (!GameState::IsSaveLoaded() || GameState::IsLeavingScene()) return;
    if (PotionSlotManager::IsDirty()) PlayerProfile::SavePotionSlots(false);
    PlayerProfile::SavePlayer(true);
}

}  // namespace

void TownGUI::ShowBuildingWindow(BuildingType building) {
    auto* town = dynamic_cast<TownGUI*>(Instance());
    if (!town || !GameState::IsSaveLoaded()) return;
    if (building == BuildingType::Gate) return town->open_gate();
    if (building == BuildingType::Watchtower) return town->offer_arena();
    ShowMessage("function_unavailable", true);
}

void TownGUI::InitiateIAPPurchase(IAP::IAPProduct product) {
    ShowMessage(product == IAP::IAPProduct::Unknown ? "something_went_wrong" : "iap.error.no_init_message",
                "ok_button");
}

void TownGUI::Describe(engine::Fields& fields) {
    GameGUIBase::Describe(fields);
    fields("townCamera", townCamera);
    fields("ambientSound", ambientSound);
    fields("goldText", goldText);
    fields("diamondsText", diamondsText);
    fields("gateWindow", gateWindow);
    fields("levelWindow", levelWindow);
    fields("statPointsMark", statPointsMark);
    fields("marks", marks);
    fields("pulseAnimation", pulseAnimation);
}

void TownGUI::Created() {
    if (GameState::IsSaveLoaded()) GameFlow::LoadPlayer();
    init_windows();
    for (GUIAttentionMark* mark : marks)
        if (mark) mark->Init();
    pulseAnimation.SetLooped(true);
    pulseAnimation.Play();
    TownCamera::EventBuildingClicked().Connect(connections, ShowBuildingWindow);
    GUIIAPStoreCurrencySlot::EventPurchaseWanted().Connect(connections, InitiateIAPPurchase);
    engine::App::SentToBackground().Connect(connections, [](bool in_background) {
        if (in_background) save_player();
    });
    GameGUIBase::Created();
    EventInventoryClosed().Connect(connections, save_player);
}

void TownGUI::Started() {
    townCamera->SetCameraToBuilding(BuildingType::Gate);  // by which he has come
}

void TownGUI::Update() {
    GameGUIBase::Update();
    if (engine::Input::WentDown(engine::Key::Escape)) on_escape();
    if (gateWindow) gateWindow->Tick();
    if (levelWindow) levelWindow->Tick();
    pulseAnimation.Update();
    for (GUIAttentionMark* mark : marks)
        if (mark) mark->SetAnimationValue(pulseAnimation.Value());
    if (statPointsMark) statPointsMark->SetActive(PlayerProfile::GamePlayer().PlayerStats().StatPoints() > 0);
}

void TownGUI::onSaveLoaded() {
    unlock_town();
    GameGUIBase::onSaveLoaded();
    SoundManager::PlayAmbient(ambientSound);
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    if (PlayerProfile::HasSavedLevel())
        ShowContinueLevelConfirmation();
    else
        inventory.ClearNewCurrency();
    show_purse();
    inventory.EventGoldChanged().Connect(connections, [this] { show_purse(); });
    inventory.EventDiamondsChanged().Connect(connections, [this] { show_purse(); });
    GameState::OnSceneLoad(SceneLoadType::Town);
    if (!PlayerProfile::HasSavedLevel()) send_to_first_dungeon();
}

void TownGUI::removeAttentionMark(GUIAttentionMark& mark) {
    std::erase_if(marks, [&mark](const GUIAttentionMark* listed) { return listed == &mark; });
}

void TownGUI::init_windows() {
    if (levelWindow) levelWindow->Init();
    if (!gateWindow) return;
    gateWindow->Init();
    gateWindow->EventWindowAction().Connect(connections, [this](WindowAction action) {
        BuildingWindows::EventBuildingAction.Run(BuildingType::Gate, action);
        if (action != WindowAction::Closed) return;
        is_additional_window_opened = false;
        if (!IsSomeWindowShown()) GameState::SetPaused(false);
    });
}

void TownGUI::show_purse() {
    const HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    GUIParts::SetText(goldText, std::to_string(inventory.Gold()));
    GUIParts::SetText(diamondsText, std::to_string(inventory.Diamonds()));
}

void TownGUI::send_to_first_dungeon() {
    if (TutorialManager::GetTutorialState(TutorialType::Intro) != TutorialState::Done ||
        TutorialManager::GetTutorialState(TutorialType::Level) != TutorialState::None)
        return;
    EventHelpMessageWindowAction().Connect(help_connection, [this](WindowAction action) {
        if (action != WindowAction::YesClicked) return;
        help_connection.DisconnectAll();
        HideHelpMessage();
        QuestManager::StartQuest(kFirstQuest, true);
    });
    ShowHelpMessage("click_to_gate");
}

void TownGUI::open_gate() {
    if (GameLock::GetBuildingMainTabLocked(BuildingType::Gate))
        return ShowTownerWindow("guard_map_locked", TownerImageMode::Guard, TownerMode::Text,
                                BuildingType::Unknown);
    gateWindow->Show();
    is_additional_window_opened = true;
    GameState::SetPaused(true);
}

void TownGUI::offer_arena() {
    question_connection.DisconnectAll();
    EventSystemMessageWindowAction().Connect(question_connection, [this](WindowAction action) {
        if (action != WindowAction::Opened) question_connection.DisconnectAll();
        if (action == WindowAction::YesClicked) GameFlow::LoadArena();
    });
    ShowSystemMessage("arena.enter_confirmation");
}

void TownGUI::on_escape() {
    if (GameGUIBase::IsSomeWindowShown()) return;  // those lie on top
    if (levelWindow && levelWindow->IsOpen()) return levelWindow->ClickBeside();
    if (gateWindow) gateWindow->ClickBeside();
}
