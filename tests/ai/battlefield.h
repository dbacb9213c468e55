#pragma once

#include <gtest/gtest.h>

#include "ai/ai_manager.h"
#include "characters/player.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "levels/level.h"
#include "support/enemies.h"
#include "support/started_game.h"

/// A hero in the middle of a flat floor, facing north.
struct Battlefield : testing::Test, StartedGame {
    using StartedGame::Run;

    static Player& add_floor_and_hero() {
        AddFloor();
        return AddHero();
    }
    static float Distance(const AIBase& ai, Vec3 point) { return glm::distance(ai.Position(), point); }
    static int NumLiving() {
        int count = 0;
        for (const auto* fighter : engine::Scene::FindAll<CharacterBase>()) count += !fighter->IsDead();
        return count - 1;
    }

    /// An object from this text, which names no assets.
    engine::SceneObject& Build(const std::string& text) {
        const std::string address = "Built" + std::to_string(++num_built);
        folder.Write(address + ".xml", text);
        engine::Assets::FinishAll();
        engine::Assets::SetFolder(folder.path.string());
        engine::SceneObject& object =
            engine::Instantiate(*engine::Assets::LoadNow<engine::Template>(address));
        engine::Assets::SetFolder("data");
        return object;
    }
    bool HasLogged(std::string_view text) const { return Errors().find(text) != std::string::npos; }

    /// Does nothing by itself.
    static constexpr const char* kStands = "<Behavior name='main' address='AI/Stand'/>";
    int num_built = 0;
    Player& hero = add_floor_and_hero();
};
