#pragma once

#include <chrono>
#include <string>

#include "engine/scene/main_thread.h"
#include "game/saved_game.h"
#include "platform/local_files.h"
#include "platform/services.h"
#include "services/cloud/game_services.h"
#include "services/cloud/save_choice.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/lessons/lessons.h"

/// The folder that a player shares between his computers.
struct SharedFolder : TemporaryFolder {
    std::string File() const { return path / "local_player_cowf.data"; }
    std::string Read() const { return platform::LocalFiles::Read(File()); }
    void Write(const std::string& bytes) const { platform::LocalFiles::Write(File(), bytes); }

    /// A new run of this game with the folder set, up to the moment when its data are there.
    void Launch(SavedGame& game) const {
        platform::SetCloudFolder(game.folder.path, path);
        platform::StartLocalServices(game.folder.path);
        TutorialManager::Init(MakeLessons());
        game.Launch();
    }
    void Start(SavedGame& game) const {
        Launch(game);
        game.DataLoaded();
        while (!GameState::IsSaveLoaded()) Settle();
        Settle();  // the start may have saved
    }

    /// The cloud does what it has to, and the game hears of it.
    static void Settle() {
        platform::Outside().cloud_save->Finish(std::chrono::seconds(60));
        engine::MainThread::RunPosted();
    }
};

inline BinaryData SaveOf(const std::string& bytes) {
    DataStream stream = SaveChoice::StreamOf(bytes);
    BinaryData save;
    save.Load(stream);
    return save;
}

inline std::string BytesOf(const BinaryData& save) {
    DataStream stream;
    save.Save(stream);
    const auto bytes = stream.GetBytes();
    return {bytes.begin(), bytes.end()};
}

/// 0 for no file.
inline std::uint64_t GoldIn(const std::string& bytes) {
    BinaryData save = SaveOf(bytes);
    std::uint64_t gold = 0;
    if (save.NumUnits() > 0) UnitOf(save, BinaryUnitType::PlayerCurrency).Stream().ReadUInt64(gold);
    return gold;
}
