#pragma once

#include <gtest/gtest.h>

#include "support/started_game.h"

/// A test in the started game. It fails when the game logs an error.
struct GameTest : testing::Test, StartedGame {
    using StartedGame::Run;
    using StartedGame::StartedGame;

    ~GameTest() override { EXPECT_EQ(Errors(), ""); }
};
