#pragma once

#include <cmath>
#include <string>

#include "core/assets/assets_manager.h"
#include "engine/content.h"
#include "engine/scene/frame.h"
#include "items/bags.h"
#include "rules/game_layer.h"

/// A scene for things made of items, with the templates that a test writes.
struct ItemScene {
    ~ItemScene() {
        engine::Scene::Reset();
        AssetsManager::Reset();
    }

    /// All that has been asked for arrives.
    static void Arrive() {
        for (int i = 0; i < 4; ++i) {
            engine::Assets::FinishAll();
            AssetsManager::Update();
        }
    }
    static void Step(float seconds) {
        for (long frames = std::lround(seconds * 20); frames > 0; --frames) engine::Frame::Step(0.05f);
    }

    PlayerFolder folder;
    engine::TestContent content;
};
