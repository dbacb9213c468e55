#include "levels/run/arena_level.h"

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "ai/spawners/ai_spawner.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "engine/ground/ground.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/input/game_controls.h"
#include "town/arena/arena_gui.h"
#include "town/arena/arena_manager.h"

namespace {

constexpr std::string_view kAttackMod = "see_player";
constexpr float kWholeArena = 100;  // metres around the player

}  // namespace

ArenaLevel::ArenaLevel() = default;
ArenaLevel::~ArenaLevel() = default;

void ArenaLevel::Describe(engine::Fields& fields) {
    Level::Describe(fields);
    fields("winSound", winSound);
    fields("spawners", spawners);
}

void ArenaLevel::Created() {
    if (const Player* const player = Player::Current()) {
        player_start_point = player->Position();
        player_start_look = player->CurrentDirection();
    }
    // An opponent may take longer to load than the countdown lasts.
    AIManager::EventCharacterCreated().Connect(connections, [this](AIBase* ai) {
        if (countdown_connection.Empty()) ai->ActivateMod(kAttackMod);
    });
    Level::Created();
}

void ArenaLevel::Destroyed() {
    countdown_connection.DisconnectAll();
    GameControls::Enable();
    Level::Destroyed();
}

void ArenaLevel::loadPlayer() {
    Level::loadPlayer();
    PlayerProfile::GamePlayer().HPRestore();
    GameGUIBase::UpdatePlayerHP();
}

void ArenaLevel::loadRun() {
    for (engine::GroundSurface* const surface : Object().FindAll<engine::GroundSurface>()) surface->Build();
    GenerateNew();  // a saved run belongs to a dungeon
}

void ArenaLevel::onLevelLoad(SceneLoadType) {
    start_arena();
    Level::onLevelLoad(SceneLoadType::Arena);
}

std::uint64_t ArenaLevel::LevelDifficulty() const {
    return ArenaManager::LevelDifficulty();
}

std::uint64_t ArenaLevel::Experience() const {
    return AIManager::GetAllEnemiesExp();
}

void ArenaLevel::start_arena() {
    is_fight_running = true;
    GameGUIBase::HideHUD();
    GameControls::Disable();
    // Before the opponents come: those whose kind has fought here already are there at once.
    if (countdown_connection.Empty())
        ArenaGUI::EventStartFight().Connect(countdown_connection, [this] { on_start_arena_callback(); });
    for (const auto& spawner : spawners) {
        spawner->Spawn();
        if (ArenaManager::CurrentDifficulty() != ArenaManager::FightDifficulty::Unequal) break;
    }
    ArenaGUI::StartFight();
}

void ArenaLevel::on_start_arena_callback() {
    countdown_connection.DisconnectAll();
    GameControls::Enable();
    GameGUIBase::ShowHUD();
    if (const Player* const player = Player::Current())
        AIManager::SetCharactersBehaviorMod(kAttackMod, true, player->Position(), kWholeArena);
}

void ArenaLevel::EnemyDied() {
    Level::EnemyDied();
    if (!is_fight_running || AIManager::HaveAliveEnemy()) return;
    end_fight(LevelState::Win);
    if (winSound) SoundManager::PlaySound(winSound);
}

void ArenaLevel::PlayerDied() {
    if (!is_fight_running) return;
    AIManager::RemoveLevelEffectsForAllAIs();
    end_fight(LevelState::Lose);
}

void ArenaLevel::end_fight(LevelState result) {
    is_fight_running = false;
    levelState = result;
    if (Player* const player = Player::Current()) player->RemoveLevelEffects();
    ArenaManager::OnArenaEnd(result);
    GameGUIBase::HideHUD();
    GameControls::Disable();
    showEndWindowLater();
}

void ArenaLevel::showEndWindow() {
    ArenaGUI::ShowWarriorsWindow();
}

void ArenaLevel::Restart() {
    cancelEndWindow();
    levelState = LevelState::InProgress;
    AIManager::DestroyAllAIs();
    ReleaseDroppedItems();
    loadPlayer();
    if (Player* const player = Player::Current()) {
        player->Idle(true);
        player->SetCollisionEnabled(true);
        player->Teleport(player_start_point, player_start_look);
    }
    start_arena();
}
