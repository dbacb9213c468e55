/*
 * Takes a level from the creation of its scene to its end window. Created and Started load the
 * interface, the player and the run, or put the last two off until the save game is there. Update
 * polls until all of it is ready and then moves the level from Loading to InProgress. Unpaused
 * frames drive the AI in Update and the battle in LateUpdate.
 */
#include "levels/level.h"

#include <stdexcept>

#include "ai/ai_manager.h"
#include "ai/enemy_lists_manager.h"
#include "characters/combat/battle_manager.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/files/game_log.h"
#include "core/sound/sound_manager.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/input/game_controls.h"
#include "items/objects/item.h"
#include "levels/levels_statistics.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"

namespace {

void set_player_active(bool active) {
    if (Player* const player = Player::Current()) player->Object().SetActive(active);
}

}  // namespace

Level::Level() = default;
Level::~Level() = default;

void Level::Describe(engine::Fields& fields) {
    fields("ambientSound", ambientSound);
}

void Level::Created() {
    instance = this;
    loadInterface();
    GameControls::SetMoveEnabled(true);
    waits_for_save = needsSaveGame() && !GameState::IsSaveLoaded();
    if (waits_for_save) return set_player_active(false);  // there may be no floor yet
    GameState::SetDungeon(!IsArenaLevel());
    loadPlayer();
}

void Level::Started() {
    if (!ambientSound.empty()) SoundManager::PlayAmbient(ambientSound);
    if (!waits_for_save) loadRun();
}

// Catches up on what Created and Started left out, in the same order: the dungeon flag, then the
// player, then the run.
void Level::stop_waiting_for_save() {
    waits_for_save = false;
    set_player_active(true);
    GameState::SetDungeon(!IsArenaLevel());
    loadPlayer();
    loadRun();
}

void Level::Update() {
    if (waits_for_save && GameState::IsSaveLoaded()) stop_waiting_for_save();
    if (levelState == LevelState::Loading && is_ready()) {
        levelState = LevelState::InProgress;
        onLevelLoad(load_type);
    }
    if (!GameState::IsPaused()) AIManager::Update();
    update_end_window();
}

void Level::LateUpdate() {
    if (!GameState::IsPaused()) BattleManager::Update();
}

void Level::Destroyed() {
    generation_connections.DisconnectAll();
    // Another level may have taken over the instance by now; its dungeon flag and its battle must
    // then stay as they are.
    if (instance != this) return;
    instance = nullptr;
    GameState::SetDungeon(false);
    BattleManager::Clear();
}

void Level::loadInterface() {
    gui_loading = engine::Scenes::Add("GUIScene");
}

void Level::loadPlayer() {
    GameFlow::LoadPlayer();
}

void Level::loadRun() {
    GameFlow::LoadRun();
}

void Level::GenerateNew() {
    is_loading = true;
    load_type = SceneLoadType::NewDungeon;
    // The listener is connected before generateLevel, so a completion during that call isn't
    // missed. A level that isn't complete from the start must also override
    // EventGenerationComplete, because the base one throws.
    if (IsGenerationComplete())
        onNewLevelGenerationComplete();
    else
        EventGenerationComplete().Connect(generation_connections, [this] { onNewLevelGenerationComplete(); });
    if (IsArenaLevel()) return;
    LevelsStatistics::OnNewLevel();
    generateLevel();
}

GameEvent::Event<>& Level::EventGenerationComplete() {
    throw std::logic_error("Level::EventGenerationComplete: this level is never generated");
}

void Level::onNewLevelGenerationComplete() {
    generation_connections.DisconnectAll();
    is_loading = false;
}

bool Level::is_ready() {
    return !waits_for_save && !is_loading && GameState::IsDataLoaded() && !GameState::IsLeavingScene() &&
           is_gui_ready();
}

// A failed load is logged once and then counts as ready, so the level starts without its interface
// instead of staying in Loading.
bool Level::is_gui_ready() {
    if (!gui_loading) return true;
    if (gui_loading->Status() == engine::LoadStatus::Running) return false;
    if (gui_loading->Status() == engine::LoadStatus::Failed) GameLog::Error("Level: can't load GUIScene");
    gui_loading.reset();
    return true;
}

void Level::onLevelLoad(SceneLoadType type) {
    GameState::OnSceneLoad(type);
}

void Level::update_end_window() {
    if (!end_window_timer) return;
    *end_window_timer -= engine::Clock::Delta();
    if (*end_window_timer > 0) return;
    // Cleared before the call, so the window opens once per countdown and showEndWindow may start
    // a new one.
    end_window_timer.reset();
    showEndWindow();
}

EnemyListsManager::Enemy Level::GetNextEnemy(std::string_view) {
    return {};
}

void Level::AddDroppedItem(Item& item) {
    dropped_items.emplace_back(item);
}

void Level::RemoveDroppedItem(Item& item) {
    std::erase_if(dropped_items, [&](const Item* dropped) { return dropped == &item; });
}

void Level::ReleaseDroppedItems() {
    // The list is emptied first, so a release that leads to RemoveDroppedItem can't change the
    // vector under the loop.
    for (Item* const item : std::exchange(dropped_items, {}))
        if (item) AssetsManager::Release(item->Object());
}

void Level::RestoreLostPlayerItems() {
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    bool is_left_hand_empty = !inventory.LeftHandItem();
    // Runs from the back, because erasing shifts only the items behind i, which have had their
    // turn. With an empty left hand and two lost shields, the one later in the list goes through
    // AddClothes and the other into the inventory.
    for (std::size_t i = dropped_items.size(); i-- > 0;) {
        Item* const item = dropped_items[i];
        if (!item || !item->Data() || !item->Data()->IsLost()) continue;
        const std::shared_ptr<ItemData> data = item->Data();
        dropped_items.erase(dropped_items.begin() + static_cast<std::ptrdiff_t>(i));
        data->SetLost(false);
        if (data->ItemType() == ItemType::Shield && std::exchange(is_left_hand_empty, false))
            inventory.AddClothes(data);
        else
            inventory.AddInventoryItem(data);
    }
}
