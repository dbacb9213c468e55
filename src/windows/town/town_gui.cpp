/*
 * Ties the town scene together: it owns the windows, the hud and the attention marks, and hands
 * the scene's callbacks on to them next to the base class's own share. Created sets these parts up
 * and connects the events of the street; once a save is loaded, the hero either gets the question
 * about his unfinished level or the lessons that are due. Progress is saved when his windows close
 * and when the app goes to the background.
 */
#include "windows/town/town_gui.h"

#include "characters/game_player.h"
#include "core/sound/sound_manager.h"
#include "engine/app/app.h"
#include "engine/input/input.h"
#include "gui/cameras/town_camera.h"
#include "gui/widgets/slots/gui_iap_store_currency_slot.h"
#include "items/inventory/potion_slot_manager.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"
#include "town/building_windows.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "windows/town/due_lessons.h"
#include "windows/town/town_gui_parts.h"

namespace {

/// All that he can change in his own windows: bags, dress, quick slots, points and chest.
void save_player() {
    // Skips the save when no player data has been loaded or the scene is already being left.
    if (!GameState::IsSaveLoaded() || GameState::IsLeavingScene()) return;
    // The quick slots are written only if they have changed, the player on each call.
    if (PotionSlotManager::IsDirty()) PlayerProfile::SavePotionSlots(false);
    PlayerProfile::SavePlayer(true);
}

}  // namespace

TownGUI::TownGUI() : parts(std::make_unique<Parts>()) {}
// Defined here because the header only declares Parts, and the unique_ptr needs the complete type
// to delete it.
TownGUI::~TownGUI() = default;

bool TownGUI::IsSomeWindowShown() const {
    return parts->windows.IsAnyShown() || GameGUIBase::IsSomeWindowShown();
}

bool TownGUI::IsSomeWindowOpen() const {
    return parts->windows.IsAnyOpen() || GameGUIBase::IsSomeWindowOpen();
}

void TownGUI::Describe(engine::Fields& fields) {
    GameGUIBase::Describe(fields);
    fields("townCamera", townCamera);
    fields("ambientSound", ambientSound);
    parts->windows.Describe(fields);
    parts->hud.Describe(fields);
    parts->marks.Describe(fields);
}

void TownGUI::Created() {
    // Precedes the Init calls, so that whatever the parts read of the player is already loaded.
    if (GameState::IsSaveLoaded()) GameFlow::LoadPlayer();
    parts->windows.Init();
    parts->hud.Init();
    parts->marks.Init();
    listen_to_the_street();
    townCamera->SetCameraToBuilding(BuildingType::Gate);  // by which he has come
    // Last, since a lesson may go on in it at once, open windows and move the camera.
    GameGUIBase::Created();
    // Connected after the base's Created, so windows that close during that call do not trigger
    // these saves.
    save_when_windows_close();
}

void TownGUI::Started() {
    townCamera->SetSeason(SeasonsAndHolidaysManager::GameSeason());
}

void TownGUI::Update() {
    GameGUIBase::Update();
    // The manager's windows lie on top, and it closes them itself.
    if (engine::Input::WentDown(engine::Key::Escape) && !GameGUIBase::IsSomeWindowShown())
        parts->windows.OnEscape();
    parts->windows.Tick();
    parts->hud.Update();
    parts->marks.Update();
}

void TownGUI::onSaveLoaded() {
    DueLessons::CatchUp();
    GameGUIBase::onSaveLoaded();
    SoundManager::PlayAmbient(ambientSound);
    parts->hud.OnSaveLoaded();
    parts->marks.OnSaveLoaded();
    // The two paths exclude each other: with a saved level waiting, no lesson starts here and the
    // new currency is not cleared.
    if (PlayerProfile::HasSavedLevel()) {
        ShowContinueLevelConfirmation();
    } else {
        PlayerProfile::GamePlayer().PlayerInventory().ClearNewCurrency();
        DueLessons::Start();
    }
    parts->marks.UpdateChallengeMarks();
    GameState::OnSceneLoad(SceneLoadType::Town);
}

void TownGUI::showHud() {
    GameGUIBase::showHud();
    parts->hud.ShowButtons();
}

void TownGUI::hideHud() {
    GameGUIBase::hideHud();
    parts->hud.HideButtons();
}

void TownGUI::addAttentionMark(GUIAttentionMark& mark) {
    parts->marks.Add(mark);
}

void TownGUI::removeAttentionMark(GUIAttentionMark& mark) {
    parts->marks.Remove(mark);
}

void TownGUI::updatePlayerHP() {
    parts->hud.UpdatePlayerHP();
}

void TownGUI::listen_to_the_street() {
    TownCamera::EventBuildingClicked().Connect(connections, ShowBuildingWindow);
    GUIIAPStoreCurrencySlot::EventPurchaseWanted().Connect(connections, InitiateIAPPurchase);
    BuildingWindows::Wishes::close_button.Connect(connections, SetWindowCloseButtonState);
    BuildingWindows::Wishes::update_locked.Connect(connections, UpdateLocked);
    // Unlike the handlers above, which are static functions, this one needs the object for its
    // camera.
    SeasonsAndHolidaysManager::EventSeasonChanged().Connect(
        connections, [this](GameSeason season) { townCamera->SetSeason(season); });
}

void TownGUI::save_when_windows_close() {
    EventInventoryClosed().Connect(connections, save_player);
    EventSkillsClosed().Connect(connections, save_player);
    // Items move between the bags and the chest, so both are saved in one go.
    EventTownChestClosed().Connect(connections, [] { PlayerProfile::SaveInventoryAndChest(true); });
    // The event carries a flag for the direction, and only going to the background saves.
    engine::App::SentToBackground().Connect(connections, [](bool in_background) {
        if (in_background) save_player();
    });
}
