/*
 * Starts the managers once, steps them every frame and turns each wish to go somewhere into a
 * scene number for SceneLoader. Init runs in full only while is_started is false, and the same
 * flag holds back level loads before the start. Near its end Init begins to read the content,
 * whose success on_data_load passes on to GameState. The level to play travels apart from the
 * scene number: it is put into CurrentLevel before the dungeon scene is requested.
 */
#include "game/start/game_system.h"

#include <map>
#include <optional>

#include "ai/ai_manager.h"
#include "characters/player.h"
#include "core/assets/assets_manager.h"
#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/screen/visualizer.h"
#include "core/sound/sound_manager.h"
#include "engine/app/app.h"
#include "engine/input/input.h"
#include "engine/scene/clock.h"
#include "game/save/player_profile.h"
#include "game/scenes/scene_loader.h"
#include "game/start/game_system_data.h"
#include "game/start/game_system_settings.h"
#include "gui/front/game_gui_base.h"
#include "gui/hud/gui_head_message.h"
#include "gui/input/game_controls.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "rules/balance/effects_power_coeffs_manager.h"
#include "rules/game_state.h"
#include "save/game_settings.h"
#include "services/ads/game_ads.h"
#include "services/cloud/game_services.h"
#include "services/purchases/iap_store.h"
#include "services/purchases/purchase_validation_client.h"
#include "services/statistics/apps_flyer_manager.h"
#include "services/statistics/metrics.h"
#include "town/arena/arena_manager.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/masteries/mastery_manager.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/lessons/lessons.h"
#include "windows/menu/invitations.h"
#include "windows/town/town_pop_ups_manager.h"

namespace GameSystem {
namespace {

// The scenes' numbers in the scene list.
constexpr int kMainScene = 0;
constexpr int kIntroMovieScene = 1;
constexpr int kTownScene = 2;
constexpr int kArenaScene = 4;
constexpr int kLevelScene = 5;

struct State {
    bool is_started = false;
    std::map<GameFont, engine::Asset<engine::Font>> fonts;
};
// Held in an optional so that Reset can build it anew: emplace drops the fonts and clears
// is_started, after which Init does its whole work again.
std::optional<State> state{std::in_place};

// On failure OnDataLoaded is not called; the reason can be read from GameSystemData::Failure().
void on_data_load(LoadResult result) {
    if (result != LoadResult::Ok) return GameLog::Error("GameSystem::Init: can't load game system data");
    GameState::OnDataLoaded();
}

// The pause ends even if SceneLoader then ignores the request because it is still covering the old
// scene.
void load_scene(int build_index) {
    GameState::ForgetPause();
    SceneLoader::LoadScene(build_index);
}

engine::Asset<engine::Font> get_font_asset(GameFont font) {
    if (const auto found = state->fonts.find(font); found != state->fonts.end()) return found->second;
    GameLog::Error("GameSystem:GetFontAsset: Can't fint font " + std::string(engine::EnumText(font)) + "!");
    return nullptr;
}

}  // namespace

void Reset() {
    state.emplace();
}

// Works without Init, which later calls SoundManager::Init again with its own settings. If the
// asset is missing, the sound waits for that call.
void StartSound() {
    if (const auto settings = AssetsManager::Load<GameSystemSettings>("GameSystem"))
        SoundManager::Init(settings->soundManager);
}

void Init(const GameSystemSettings& settings) {
    if (state->is_started) return;
    state->is_started = true;
    // If the settings list a font twice the first asset stays, because emplace does not overwrite.
    for (const auto& [font, asset] : settings.fonts) state->fonts.emplace(font, asset);
    // Set before Localization::Init below, so that fonts can be looked up from its start on.
    Localization::get_font_asset = get_font_asset;

    GameState::EventPaused().Connect([](bool paused) {
        if (paused) Player::UpdateAnimatorMode();
    });

    // Each relies on those before it.
    SoundManager::Init(settings.soundManager);
    FileSystem::Init();
    GameServices::Init();
    engine::App::SetFrameLimit(60);
    Localization::Init(settings.defaultLang);
    GameSettings::Init();
    GameControls::Init();
    GameControls::BindKey(ControlAction::Run, engine::Key::LeftShift);
    PlayerProfile::LoadGame();
    EffectsPowerCoeffsManager::Init();
    TutorialManager::Init(MakeLessons());
    Metrics::Activate(settings.services.analyticsKey);
    GameAds::Init();
    TownPopUpsManager::Init();
    SeasonsAndHolidaysManager::Init();
    GUIHeadMessage::Init();
    PotionSlotManager::Init();
    AppsFlyerManager::Init(settings.services.attributionKey);
    PurchaseValidationClient::SetServer({settings.services.validationServer, settings.services.signingKey});
    PurchaseValidationClient::Init();
    // Must follow the Init calls above, since the documents go to managers set up there, for
    // example EffectsPowerCoeffsManager and SeasonsAndHolidaysManager. Init does not wait for the
    // result.
    GameSystemData::LoadDataAsync(on_data_load);

    PlayerProfile::store_page = settings.services.storePage;
    PlayerProfile::social_page = settings.services.socialPage;
    Visualizer::is_enabled = settings.visualizerEnabled;
    Visualizer::show_fps = settings.showFps;
}

void Update() {
    // The clock follows the pause once a frame: a pause that begins later in the frame stops time
    // from the next Update on.
    engine::Clock::SetTimeScale(GameState::IsPaused() ? 0 : 1);
    GameControls::Update();
    AssetsManager::Update();
    GameServices::Update();
    PlayerProfile::Update();
    StoresManager::Update();
    MasteryManager::Update();
    TutorialManager::Update();
    IAPStore::Update();
    ArenaManager::Update();
    GameAds::Update();
    TownPopUpsManager::Update();
    DailyChallengeManager::Update();
    SoundManager::Update();
    PurchaseValidationClient::Update();
}

void OnSceneDestroyed() {
    GameState::ForgetPause();  // of a window that opened while the scene was being covered
    SoundManager::Release();
    AIManager::OnDestroy();
}

void OnBackground(bool in_background) {
    if (!in_background) return;
    // Sent before the checks below, so that the events also go out where there is no living
    // player.
    Metrics::SendStackedEvents();
    const Player* const player = Player::Current();
    if (!player || player->IsDead()) return;
    // The end of a touch or key press may go unnoticed while the window is away; without this it
    // could still count as held afterwards.
    GameControls::ResetStatesAndTouches();
    // A lesson lets the game go on under its bubble, and the menu would lie beneath that.
    const GameGUIBase* const front = GameGUIBase::Instance();
    if (!GameState::IsPaused() && front && !front->IsSomeWindowShown()) GameGUIBase::ShowMenuWindow();
}

LevelData* CurrentLevelData() {
    return CurrentLevel::Data();
}
void SetCurrentLevel(std::uint16_t level_id) {
    CurrentLevel::Set(LevelsManager::GetLevel(level_id));
}
bool IsIntroLevel() {
    return CurrentLevel::IsIntro();
}
bool EnableFog() {
    const LevelInfo* const info = CurrentLevel::Info();
    return info && info->EnableFog();
}
bool OverrideLightColor() {
    const LevelInfo* const info = CurrentLevel::Info();
    return info && info->OverrideLightColor();
}
Color AmbientLightColor() {
    const LevelInfo* const info = CurrentLevel::Info();
    return info ? info->AmbientLightColor() : Color{0, 0, 0, 1};
}

void LoadMainMenu() {
    load_scene(kMainScene);
}
void LoadIntroMovie() {
    load_scene(kIntroMovieScene);
}
void LoadIntroLevel() {
    // Needed although load_scene does the same: LoadLevel returns before it gets there if the
    // level is null or the game has not been started.
    GameState::ForgetPause();
    LoadLevel(LevelsManager::GetLevel(CurrentLevel::kIntroId));
}
void LoadTown() {
    load_scene(kTownScene);
}

void LoadArena() {
    Level* const level = Level::Instance();
    // From elsewhere the arena needs a change of scene. Inside it the level restarts in place,
    // which bypasses load_scene, so the pause has to be ended here.
    if (!level || !level->IsArenaLevel()) return load_scene(kArenaScene);
    GameState::ForgetPause();
    level->Restart();
}

void LoadLevel(LevelData* level) {
    if (!level || !state->is_started) return;
    // Comes before the scene request, because SceneLoader asks IsIntroLevel at once to decide on
    // the advice screen. Going from the intro to another level, the other order would still find
    // the intro and leave the screen out.
    CurrentLevel::Set(level);
    Metrics::SendEvent(Metrics::MetricEvent::LevelStart);
    load_scene(kLevelScene);
}
void LoadCurrentLevel() {
    LoadLevel(CurrentLevel::Data());
}
// Unlike LoadLevel it neither chooses a level nor sends LevelStart, as a saved run is continued
// and not begun.
void LoadSavedLevel() {
    if (state->is_started) load_scene(kLevelScene);
}
bool IsDungeonScene(int build_index) {
    // New and saved runs share scene 5. The arena's scene 4 gives false and so gets no advice
    // screen.
    return build_index == kLevelScene;
}

}  // namespace GameSystem
