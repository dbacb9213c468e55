/*
 * Writes log lines to an HTML file that comes into being with the first line that is let through.
 * Message, Warning and Error all end in write, which drops lines before FileSystem::Init or while
 * the thread is muted, takes the mutex, creates the file if needed and appends. Creation clears
 * old logs, picks a free name, and writes the page's head and the facts about the machine. The
 * engine's own lines join through a sink.
 */
#include "core/files/game_log.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <stdexcept>
#include <utility>
#include <vector>

#include "core/files/file_system.h"
#include "core/files/muted_log.h"
#include "engine/base/log.h"

namespace GameLog {
namespace {

constexpr std::size_t kMaxLogFiles = 5;  // this run's included
constexpr std::string_view kFirstName = "game_log.html";

// The body is left open, because lines are appended behind it for the whole run. The classes m, w
// and e are the level letters that append_line puts into each line.
constexpr std::string_view kHeader =
    R"(<?xml version="1.0" encoding="utf-8" standalone="yes"?>
<!DOCTYPE html PUBLIC "-//W3C//DTD XHTML 1.0 Strict//EN" "http://www.w3.org/TR/xhtml1/DTD/xhtml1-strict.dtd">
<html><head>
<title>Crypt of Wyrmfen Game Log File</title>
<meta http-equiv="Content-Type" content="text/html; charset=utf-8"/>
<style type="text/css">
div { white-space: pre-wrap; }
body { background: #1a242a; color: #b4c8d2; margin-right: 20px; margin-left: 20px; font-size: 14px; font-family: Arial, sans-serif, sans; }
a { text-decoration: none; }
a:link { color: #b4c8d2; }
a:active { color: #ff9900; }
a:visited { color: #b4c8d2; }
a:hover { color: #ff9900; }
h1 { text-align: center; }
h2 { color: #ffffff; }
.m, .w, .e, .f { padding: 3px; overflow: auto; }
.m { background-color: #080c10; color: #b4c8d2; }
.w { background-color: #839ca7; color: #1a242a; }
.e { background-color: #ff9933; color: #1a242a; }
.f { background-color: #ff0000; color: #1a242a; }
</style></head><body>
<h1>Crypt of Wyrmfen Game Log File</h1>
)";

// It can't be locked twice by one thread, so code that runs under it must use append_line; calling
// Message or Error there would hang.
std::mutex mutex;  // around everything below
// Holds until free_name gives the real one. An error while clearing old logs comes before that and
// so lands in this file, which the clearing itself leaves alone.
std::string log_path(kFirstName);
bool create_log = true;
platform::DeviceInfo device;

// A text that doesn't fit into the buffer gives an empty string.
std::string time_text(const char* format, const std::tm& time) {
    char text[32];
    return std::string(text, std::strftime(text, sizeof text, format, &time));
}

// Opens and closes the file for each line, which is what puts the line on disk before the return.
// The caller holds the mutex. Times are in UTC, while the file's name uses local time.
void append_line(char level, std::string_view text) {
    const std::time_t now = std::time(nullptr);
    std::tm utc{};
    gmtime_r(&now, &utc);
    std::ofstream file(FileSystem::RootPath() + log_path, std::ios::binary | std::ios::app);
    file << "<div class=\"" << level << "\">" << time_text("%H:%M:%S", utc) << ' ' << text << "</div>\n";
}

void cleanup_old_logs() {
    namespace fs = std::filesystem;
    std::vector<std::pair<fs::file_time_type, fs::path>> logs;
    for (const auto& entry : fs::directory_iterator(FileSystem::RootPath())) {
        const std::string name = entry.path().filename().string();
        if (name.starts_with("game_log_") && name.ends_with(".html"))
            logs.emplace_back(entry.last_write_time(), entry.path());
    }
    // Pairs sort by time first, so the oldest logs stand in front.
    std::ranges::sort(logs);
    // Leaves room for the log about to be created. With 7 old logs, i runs from 0 to 2 and 4
    // remain, which makes 5 with the new one; with 4 nothing is removed.
    for (std::size_t i = 0; i + kMaxLogFiles <= logs.size(); ++i) fs::remove(logs[i].second);
}

std::string free_name() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    const std::string stem = "game_log_" + time_text("%d%m%Y%H%M", local);
    std::string name = stem + ".html";
    // The name is exact only to the minute. A second run within the same minute gets "_0" behind
    // the stem, a third "_1".
    for (int i = 0; FileSystem::IsFile(name); ++i) name = stem + "_" + std::to_string(i) + ".html";
    return name;
}

// Runs once for each log file, under the mutex, with what SetDevice has left; without that call
// the texts are empty and the numbers 0.
void log_system() {
    const auto line = [](const std::string& text) { append_line('m', text); };
    const auto flag = [&](const char* name, bool value) {
        line(name + std::string(value ? "True" : "False"));
    };
    const platform::DeviceInfo& d = device;

    line("---- System ----");
    line("System: " + d.system + " " + d.system_family);
    line("CPU: " + d.processor);
    line("GPU: " + d.graphics_name + " " + d.graphics_vendor + " " + d.graphics_version);
    line("System Memory: " + std::to_string(d.memory));
    line("");
    line("---- Render ----");
    line("Video Mode: " + std::to_string(d.screen_width) + "x" + std::to_string(d.screen_height));
    line("API: " + d.graphics_api + " " + d.graphics_version);
    line("Maximum Texture Size: " + std::to_string(d.max_texture_size));
    line("Render Target Count: " + std::to_string(d.render_targets));
    flag("2D Array Textures: ", d.texture_arrays);
    flag("3D Render Textures: ", d.render_textures_3d);
    flag("3D Textures: ", d.textures_3d);
    flag("Compute Shaders: ", d.compute_shaders);
    flag("Cubemap Array Textures: ", d.cubemap_arrays);
    flag("Raw Shadow Depth Sampling: ", d.raw_shadow_depth);
    flag("Shadows: ", d.shadows);
    flag("Sparse Textures: ", d.sparse_textures);
    line("");
    line("---- Device ----");
    line("Name: " + d.name);
    line("Device: " + d.model);
    line("Type: " + d.type);
    flag("Vibration: ", d.vibration);
    flag("Motion Vectors: ", d.motion_vectors);
    flag("Gyroscope: ", d.gyroscope);
    flag("Accelerometer: ", d.accelerometer);
    flag("Audio: ", d.audio);
    line("");
}

void create_log_file() {
    try {
        // Has its own try block, so that a failure to clear the old logs doesn't keep the new one
        // from being made.
        cleanup_old_logs();
    } catch (const std::exception& failure) {
        append_line('e', std::string("GameLog: Error clearing old logs: ") + failure.what());
    }
    try {
        log_path = free_name();
        std::ofstream file(FileSystem::RootPath() + log_path, std::ios::binary);
        // The flush forces the head out now, so a full or locked disk shows here and not unnoticed
        // when the file closes.
        if (!(file << kHeader).flush()) throw std::runtime_error("can't write " + log_path);
        log_system();
    } catch (const std::exception& failure) {
        append_line('e', std::string("GameLog: Error creating the log file: ") + failure.what());
    }
}

void write(char level, std::string_view text) {
    if (!FileSystem::IsInit() || Muted::IsOn()) return;
    const std::lock_guard lock(mutex);
    // The flag falls before the attempt, so a failed creation isn't repeated with every line;
    // lines then still try to append.
    if (std::exchange(create_log, false)) create_log_file();
    append_line(level, text);
}

}  // namespace

// Lets go of the engine's lines and forgets file and device. The next line that is let through
// starts a new log file.
void Reset() {
    engine::log::SetSink({});
    const std::lock_guard lock(mutex);
    log_path = kFirstName;
    create_log = true;
    device = {};
}

void Message(std::string_view text) {
    write('m', text);
}
void Warning(std::string_view text) {
    write('w', text);
}
void Error(std::string_view text) {
    // Errors also go to the engine's output, even before FileSystem::Init, when write would drop
    // them. Muting silences both ways.
    if (!Muted::IsOn()) engine::log::Print(engine::log::Level::Error, text);
    write('e', text);
}

// Read only when the file is created; a later call changes nothing in a log that has begun.
void SetDevice(platform::DeviceInfo info) {
    const std::lock_guard lock(mutex);
    device = std::move(info);
}

void TakeEngineLines() {
    engine::log::SetSink([](engine::log::Level level, std::string_view line) {
        switch (level) {
            case engine::log::Level::Message:
                return Message(line);
            case engine::log::Level::Warning:
                return Warning(line);
            case engine::log::Level::Error:
                return Error(line);
        }
    });
}

}  // namespace GameLog
