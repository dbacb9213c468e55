#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "ai/ai_manager.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "engine/scene/scene.h"
#include "levels/level.h"
#include "support/enemies.h"
#include "support/started_game.h"

/// A hero in the middle of a flat floor, facing north.
struct Battlefield : testing::Test, StartedGame {
    Battlefield() { GameRandom::SetSeed(1, GameRandom::Main); }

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

    /// Does nothing by itself.
    static constexpr const char* kStands = "<Behavior name='main' address='AI/Stand'/>";
    Player& hero = add_floor_and_hero();
};
