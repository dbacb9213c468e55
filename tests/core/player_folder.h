#pragma once

#include <fstream>
#include <sstream>
#include <string>

#include "core/files/file_system.h"
#include "temporary_folder.h"

/// An empty folder for the player's files, with the log started in it. Both end with the test.
struct PlayerFolder : TemporaryFolder {
    PlayerFolder() { Start(); }
    ~PlayerFolder() { FileSystem::Reset(); }

    /// The next run of the game.
    void Start() {
        FileSystem::Reset();
        FileSystem::SetPersistentPath(path.string() + "/");
        FileSystem::Init();
    }

    std::string Read(const std::string& file) const {
        std::ostringstream text;
        text << std::ifstream(path / file, std::ios::binary).rdbuf();
        return text.str();
    }
    void Write(const std::string& file, const std::string& text) const {
        std::ofstream(path / file, std::ios::binary) << text;
    }

    /// Everything that the runs so far have logged.
    std::string Log() const {
        std::string text;
        for (const auto& entry : std::filesystem::directory_iterator(path)) {
            if (entry.path().extension() == ".html") text += Read(entry.path().filename());
        }
        return text;
    }
};
