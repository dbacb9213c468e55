/*
 * Ties the life of a scene to GameSystem: its creation starts the game if need be, its frames step
 * it and its end releases what belonged to the scene.
 */
#include "game/start/game_system_helper.h"

#include "core/assets/assets_manager.h"
#include "core/screen/visualizer.h"
#include "engine/app/app.h"
#include "game/start/game_system.h"
#include "game/start/game_system_settings.h"
#include "levels/generation/cells_size_asset.h"

void GameSystemHelper::EnableGameTouch::Describe(engine::Fields& fields) {
    fields("touch", touch);
    fields("enabled", enabled);
}

void GameSystemHelper::Describe(engine::Fields& fields) {
    fields("enableGameTouches", enableGameTouches);
}

void GameSystemHelper::Created() {
    const auto settings = AssetsManager::Load<GameSystemSettings>("GameSystem");
    // Without the asset the game starts on the defaults, such as "eng" for the language.
    GameSystem::Init(settings ? *settings : GameSystemSettings());
    // Follows Init, which sets up GameControls when the first scene is created.
    for (const EnableGameTouch& entry : enableGameTouches)
        GameControls::SetTouchEnabled(entry.touch, entry.enabled);
    if (const auto cells = AssetsManager::Load<CellsSizeAsset>("CellsSizeAsset")) cells->Init();
    engine::App::SentToBackground().Connect(connections, GameSystem::OnBackground);
}

void GameSystemHelper::Update() {
    GameSystem::Update();
}

void GameSystemHelper::DrawOverlay() {
    Visualizer::Draw();
}

void GameSystemHelper::Destroyed() {
    GameSystem::OnSceneDestroyed();
}
