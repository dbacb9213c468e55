#pragma once

#include <gtest/gtest.h>

#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "levels/level.h"
#include "levels/run/i_save_id.h"
#include "support/running_game.h"

/// The shipped game. An error in its log that the test hasn't taken fails the test.
struct Dungeon : testing::Test, RunningGame {
    Dungeon() { SkipLessons(); }
    ~Dungeon() override { EXPECT_EQ(TakeErrors(), std::vector<std::string>{}); }
    using RunningGame::Run;

    static Player& Hero() { return *Player::Current(); }
    static GamePlayer* Profile() { return &PlayerProfile::GamePlayer(); }

    template <class T>
    static std::vector<T*> All() {
        return Level::Instance()->Object().FindAllBelow<T>();
    }
    template <class T>
    static T& First() {
        return *All<T>().at(0);
    }

    /// Long enough for triggers and spawners to notice.
    void Visit(Vec3 place) {
        Hero().Teleport(place, {1, 0, 0});
        Run(0.2f);
    }
};
