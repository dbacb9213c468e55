#pragma once

#include <gtest/gtest.h>

#include "characters/player.h"
#include "levels/level.h"
#include "platform/answers.h"
#include "support/running_game.h"
#include "support/screen.h"
#include "windows/windows_scene.h"

/// The first dungeon, without its lessons. It fails when the game logs an error.
struct InDungeon : testing::Test {
    using Key = engine::Key;
    static constexpr std::uint16_t kLibrary = 2;

    InDungeon() {
        game.SkipLessons();
        game.Enter(kLibrary);
    }
    ~InDungeon() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>{}); }

    static PlayerStats& Hero() { return PlayerProfile::GamePlayer().PlayerStats(); }
    bool Shows(std::string_view names, float within_seconds = 0) {
        return game.RunUntil([&] { return Screen::Find(names) != nullptr; }, within_seconds);
    }
    static void DoubleClick(std::string_view names) {
        const Vec2 place = Screen::MiddleOf(names);
        Screen::ClickAt(place);
        Screen::ClickAt(place);
    }
    /// Presses the button that offers a film. That runs until `EndFilm`.
    void StartFilm(std::string_view button) {
        platform::Answers::HoldBack();
        Screen::Click(button);
        ASSERT_TRUE(platform::Answers::Give(platform::Request::ShowAd));
        game.Run(0.1f);
    }
    void EndFilm(platform::Outcome outcome) {
        ASSERT_TRUE(platform::Answers::Give(platform::Request::WatchAd, outcome));
        game.Run(0.1f);
        platform::Answers::Give(platform::Request::LoadAd);
        game.Run(0.1f);
    }

    RunningGame game;
};
