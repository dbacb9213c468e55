#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/player_folder.h"

class Level;

/// The whole game with its shipped content, from scene to scene as in the program, but without a window and
/// as fast as the machine can. The player's files lie in a folder of its own.
class RunningGame {
public:
    static constexpr float kFrame = 1 / 30.0f;  // seconds

    /// It stands in the main menu, with a new player.
    RunningGame();
    ~RunningGame();

    /// The program is killed and started again. All that it has is the save file; the date stays.
    void Relaunch();
    /// The same with a file of tests/saves in the place of his own.
    void RelaunchFrom(const std::string& save_name);

    /// As a player who has had them all.
    void SkipLessons();

    // These return when the level can be played, and throw when it never can.
    Level& Enter(std::uint16_t level_id, std::int32_t seed = 1);
    Level& Continue();
    Level& EnterArena();

    void Step();
    void Run(float seconds);
    /// False when the time is over first.
    bool RunUntil(const std::function<bool()>& is_done, float seconds);

    /// What was logged as an error since the last call.
    std::vector<std::string> TakeErrors();

    /// Hears how many seconds of work each frame was.
    std::function<void(double)> on_frame;

private:
    void launch();
    Level& await_level();

    PlayerFolder folder;
};
