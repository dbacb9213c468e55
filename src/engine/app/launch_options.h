#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>

namespace engine {

/// What the command line asks for.
struct LaunchOptions {
    std::string data = "data";
    std::string save;        // folder for everything the player keeps; empty: the platform's own
    std::string cloud;       // folder that he shares between computers, or "off"; empty: as it was
    std::string scene;       // name or number to start in; empty: the game's first
    std::string screenshot;  // picture to write before leaving
    std::string script;      // keys and pointer from a file
    bool headless = false;   // neither window nor sound
    bool full_screen = false;
    bool help = false;
    std::optional<int> frames;        // leave after so many
    std::optional<float> frame_time;  // every frame takes so many seconds, however long it really took
    std::optional<std::int32_t> seed;
    std::optional<std::chrono::sys_days> date;  // the clock starts at noon of this day
    int width = 1280, height = 720;

    /// What is wrong with the command line goes to `error`.
    static std::optional<LaunchOptions> Parse(int count, const char* const* words, std::string& error);
    static const char* Help();
};

}  // namespace engine
