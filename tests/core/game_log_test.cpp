#include "core/files/game_log.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <set>
#include <thread>
#include <vector>

#include "core/player_folder.h"
#include "engine/base/log.h"

namespace fs = std::filesystem;

namespace {

std::set<std::string> FileNames(const fs::path& folder) {
    std::set<std::string> names;
    for (const auto& entry : fs::directory_iterator(folder)) names.insert(entry.path().filename());
    return names;
}

/// The level's letter and the text of each line; empty for what is none.
std::vector<std::string> Lines(const std::string& log) {
    std::vector<std::string> lines;
    std::istringstream text(log.substr(log.find("</h1>\n") + 6));
    int hours, minutes, seconds;
    char level;
    for (std::string line; std::getline(text, line);) {
        const bool whole = line.size() >= 30 && line.ends_with("</div>") &&
                           std::sscanf(line.c_str(), "<div class=\"%c\">%2d:%2d:%2d ", &level, &hours,
                                       &minutes, &seconds) == 4;
        lines.push_back(whole ? level + (" " + line.substr(24, line.size() - 30)) : "");
    }
    return lines;
}

}  // namespace

TEST(GameLog, TellsOfTheMachineThenOfTheFoldersThenWhatTheGameAndItsEngineSay) {
    FileSystem::Reset();
    GameLog::Message("too early");
    const PlayerFolder folder;
    GameLog::Warning("Chest::Open: <b>odd</b>");
    engine::log::Error("no such image");

    EXPECT_TRUE(folder.Log().starts_with("<?xml version=\"1.0\" encoding=\"utf-8\" standalone=\"yes\"?>\n"));
    const auto lines = Lines(folder.Log());
    EXPECT_EQ(lines.front(), "m ---- System ----");
    const std::vector<std::string> expected = {
        "m ---- File System ----",
        "m \tData path: " + folder.path.string() + "/data/",
        "m \tRoot path: " + folder.path.string() + "/",
        "m ",
        "w Chest::Open: <b>odd</b>",
        "e no such image",
    };
    ASSERT_GT(lines.size(), expected.size());
    EXPECT_EQ(std::vector(lines.end() - 6, lines.end()), expected);
}

TEST(GameLog, KeepsTheFourOldLogsThatWereWrittenLast) {
    PlayerFolder folder;
    fs::remove(folder.path / *FileNames(folder.path).begin());
    const auto now = fs::file_time_type::clock::now();
    for (int i = 0; i < 6; ++i) {
        const std::string name = "game_log_" + std::to_string(i) + ".html";
        folder.Write(name, "");
        fs::last_write_time(folder.path / name, now - std::chrono::hours(i));
    }
    folder.Write("game.cfg", "");
    folder.Start();

    const auto names = FileNames(folder.path);
    EXPECT_EQ(names.size(), 6u);
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(names.contains("game_log_" + std::to_string(i) + ".html")) << i;
}

TEST(GameLog, RunsOfTheSameMinuteHaveLogsOfTheirOwn) {
    PlayerFolder folder;
    fs::remove(folder.path / *FileNames(folder.path).begin());
    const std::time_t now = std::time(nullptr);
    for (const std::time_t minute : {now, now + 60}) {  // the minute may end before the game starts
        char stem[32];
        std::strftime(stem, sizeof stem, "game_log_%d%m%Y%H%M", std::localtime(&minute));
        folder.Write(std::string(stem) + ".html", "");
        folder.Write(std::string(stem) + "_0.html", "");
    }
    folder.Start();
    const auto names = FileNames(folder.path);
    EXPECT_EQ(names.size(), 5u);
    EXPECT_EQ(std::ranges::count_if(names, [](const auto& name) { return name.ends_with("_1.html"); }), 1);
}

TEST(GameLog, TakesLinesFromSeveralThreads) {
    const PlayerFolder folder;
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([] {
            for (int line = 0; line < 50; ++line) GameLog::Message("from a worker");
        });
    }
    threads.clear();
    EXPECT_EQ(std::ranges::count(Lines(folder.Log()), "m from a worker"), 200);
}

TEST(FileSystem, AnswersBelowItsFolderOnly) {
    FileSystem::Reset();
    EXPECT_FALSE(FileSystem::IsDir(""));
    EXPECT_FALSE(FileSystem::MKDir("Data"));

    const PlayerFolder folder;
    EXPECT_TRUE(FileSystem::MKDir("Data/Old"));
    EXPECT_TRUE(FileSystem::MKDir("Data/Old"));
    EXPECT_TRUE(fs::is_directory(folder.path / "Data/Old"));
    folder.Write("file", "");
    EXPECT_TRUE(FileSystem::IsFile("file"));
    EXPECT_FALSE(FileSystem::IsFile("Data"));
    EXPECT_FALSE(FileSystem::IsDir("file"));
    EXPECT_FALSE(FileSystem::MKDir("file/below"));
}
