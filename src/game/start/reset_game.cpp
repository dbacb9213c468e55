/*
 * Takes the program back to the state before the game was started, and leaves the start itself to
 * GameSystem::Init. ResetGame clears the scene, registers the gameplay components, runs through
 * kManagers in order and finally fills the hooks of GameFlow. Through these hooks a caller can
 * change the scene or reach the save game without including GameSystem or PlayerProfile.
 */
#include "game/start/reset_game.h"

#include "ai/ai_manager.h"
#include "ai/controllers/ai_settings_managers.h"
#include "ai/enemy_lists_manager.h"
#include "ai/spawners/spawn_place.h"
#include "ai/trees/behaviour_lists_manager.h"
#include "characters/combat/battle_manager.h"
#include "characters/combat/hits_manager.h"
#include "core/assets/assets_manager.h"
#include "core/screen/visualizer.h"
#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "engine/scene/scene.h"
#include "engine/templates/component_list.h"
#include "game/components.h"
#include "game/save/player_profile.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "gui/hud/gui_head_message.h"
#include "gui/input/game_controls.h"
#include "gui/input/object_selector.h"
#include "gui/map/game_map.h"
#include "items/back_item_settings.h"
#include "items/dressing/face_manager.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/inventory/inventory_manager.h"
#include "items/inventory/potion_slot_manager.h"
#include "items/items_manager.h"
#include "levels/aids/adaptive_assist_manager.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/generation/cells_size_asset.h"
#include "levels/generation/level_cell.h"
#include "levels/generation/level_scheme.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/shrine.h"
#include "levels/objects/traps_settings_manager.h"
#include "rules/balance/difficulty_manager.h"
#include "rules/balance/effects_power_coeffs_manager.h"
#include "rules/balance/experience_manager.h"
#include "rules/balance/game_variables.h"
#include "rules/game_flow.h"
#include "rules/game_layer.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/game_settings.h"
#include "save/global_statistics.h"
#include "services/ads/game_ads.h"
#include "services/purchases/iap.h"
#include "services/purchases/iap_store.h"
#include "services/purchases/purchase_validation_client.h"
#include "services/statistics/apps_flyer_manager.h"
#include "services/statistics/metrics.h"
#include "town/arena/arena_manager.h"
#include "town/craft/craft_manager.h"
#include "town/feasts/magic_chest.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/masteries/mastery_manager.h"
#include "town/masteries/training_info.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/arena/gui_arena_welcome_tab.h"
#include "windows/town/town_pop_ups_manager.h"

namespace {

/// From the ground floor up: a manager may listen to those before it.
constexpr void (*kManagers[])() = {
    // core
    AssetsManager::Reset,
    Localization::Reset,
    SoundManager::Reset,
    Visualizer::Reset,
    // rules
    GameState::Reset,
    GameVariables::Reset,
    DifficultyManager::Reset,
    EffectsPowerCoeffsManager::Reset,
    ExperienceManager::Reset,
    // kept for everybody
    GameSettings::Reset,
    GameLock::Reset,
    GlobalStatistics::Reset,
    // items
    ItemsManager::Reset,
    ItemParametersManager::Reset,
    InventoryManager::Reset,
    PotionSlotManager::Reset,
    BackItemSettingsManager::Reset,
    FaceManager::Reset,
    // characters
    BattleManager::Reset,
    HitsManager::Reset,
    // enemies
    AIManager::Reset,
    AILevelSettingsManager::Reset,
    AISignalsSettingsManager::Reset,
    BehaviourListsManager::Reset,
    EnemyListsManager::Reset,
    SpawnPlace::Reset,
    // levels
    CurrentLevel::Reset,
    LevelsManager::Reset,
    LevelsStatistics::Reset,
    LevelSchemesManager::Reset,
    LevelCellsManager::Reset,
    CellsSizeAsset::Reset,
    TrapsSettingsManager::Reset,
    AdaptiveAssistManager::Reset,
    ShrineCardsManager::Reset,
    Shrine::Reset,
    // town and services
    CraftManager::Reset,
    MagicChest::Reset,
    MasteryManager::Reset,
    TrainingInfoManager::Reset,
    QuestManager::Reset,
    TutorialManager::Reset,
    StoresManager::Reset,
    SalaryManager::Reset,
    DailyChallengeManager::Reset,
    SeasonsAndHolidaysManager::Reset,
    ArenaManager::Reset,
    Metrics::Reset,
    AppsFlyerManager::Reset,
    PurchaseValidationClient::Reset,
    GameAds::Reset,
    IAP::Reset,
    IAPStore::Reset,
    // interface
    GameControls::Reset,
    ObjectSelector::EnableSelection,
    GUIHeadMessage::Reset,
    GameMap::Reset,
    GUIArenaWelcomeTab::Reset,
    TownPopUpsManager::Reset,
    // the roof
    GameSystemData::Reset,
    GameSystem::Reset,
    PlayerProfile::Reset,
};

// The first group leads to scene changes, the second to the player's save game. Each hook gets a
// plain function that keeps no state of its own in the hook, so a later reset of the managers does
// not make it stale. A new hook in GameFlow has to be filled here as well.
void set_game_flow() {
    GameFlow::LoadMainMenu = GameSystem::LoadMainMenu;
    GameFlow::LoadIntroMovie = GameSystem::LoadIntroMovie;
    GameFlow::LoadIntroLevel = GameSystem::LoadIntroLevel;
    GameFlow::LoadTown = GameSystem::LoadTown;
    GameFlow::LoadArena = GameSystem::LoadArena;
    GameFlow::LoadLevel = GameSystem::LoadLevel;
    // Begins the current level anew by way of LoadLevel, with another LevelStart event, whereas
    // LoadSavedLevel just requests the dungeon scene.
    GameFlow::LoadCurrentLevel = GameSystem::LoadCurrentLevel;
    GameFlow::LoadSavedLevel = GameSystem::LoadSavedLevel;

    GameFlow::ClearGameSave = PlayerProfile::ClearGameSave;
    GameFlow::LoadPlayer = PlayerProfile::LoadPlayer;
    // Mind the names: this is the LoadCurrentLevel of PlayerProfile, not the one of GameSystem
    // that is bound to GameFlow::LoadCurrentLevel above.
    GameFlow::LoadRun = PlayerProfile::LoadCurrentLevel;
    GameFlow::OnShrineActivated = PlayerProfile::OnShrineActivated;
    GameFlow::OnPlayerDie = PlayerProfile::OnPlayerDie;
    GameFlow::Resurrect = PlayerProfile::Resurrect;
    GameFlow::ApplyLevelProgress = PlayerProfile::ApplyLevelProgress;
    GameFlow::ClearLevelProgress = PlayerProfile::ClearLevelProgress;
}

}  // namespace

// Belongs before GameSystem::Init, never between it and the running game: it clears is_started, so
// that the next Init does its full work, and sets the content back to phase 0, so that IsLoaded is
// false until everything has been read again. It also clears the wish for an audit, so
// AuditDocuments has to be called after it.
void ResetGame() {
    // Goes first, while the managers still have their state, because objects that end with the
    // scene may call them: GameSystemHelper::Destroyed, for one, reaches SoundManager and
    // AIManager through OnSceneDestroyed.
    engine::Scene::Reset();
    engine::Components::Register(AddGameplayComponents);
    GameLayer::Apply();
    // The order of the table counts. If a manager connects to an event of GameState in its own
    // Reset, a later reset of GameState could drop that connection, so a new manager goes below
    // those it listens to. An entry need not be called Reset: ObjectSelector takes part with
    // EnableSelection, as any function without parameters and result fits.
    for (const auto reset : kManagers) reset();
    set_game_flow();
}
