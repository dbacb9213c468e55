/*
 * Loads and saves the one save file of this device, and moves aside a file that can't be read. All
 * of it is done before the call returns, the load callback included. KeepBrokenSave has to run
 * before the next SaveGame, which writes to the same path.
 */
#include "services/game_services.h"

#include <filesystem>
#include <system_error>

#include "core/files/data_file.h"
#include "core/files/file_system.h"
#include "core/files/game_log.h"

namespace GameServices {
namespace {

constexpr const char* kSaveDir = "Data";
constexpr const char* kSavePath = "Data/Save.data";
constexpr const char* kBrokenSavePath = "Data/Save.data.bad";

}  // namespace

void LoadGame(const std::function<void(LoadResult, DataStream*)>& callback) {
    // Closed when this function ends, so the callback must not keep the pointer.
    DataFile file;
    if (file.Open(kSavePath, DataFileMode::Read)) return callback(LoadResult::Done, &file);
    GameLog::Error("GameServices::load_local: can't open save file");
    callback(LoadResult::Fail, nullptr);
}

bool SaveGame(const BinaryData& data, double) {
    // Comes first, because the file can't be created without its directory.
    if (!FileSystem::MKDir(kSaveDir)) {
        GameLog::Error("GameServices::save_local: can't create directory");
        return false;
    }
    if (!data.Save(kSavePath)) {
        GameLog::Error("GameServices::save_local: can't save to file");
        return false;
    }
    return true;
}

void KeepBrokenSave() {
    const std::filesystem::path save = FileSystem::RootPath() + kSavePath;
    // If is_empty fails it gives false, and the rename is still tried. The rename sets `failure`
    // anew, so the check below sees only its result.
    std::error_code failure;
    // An empty file is all that a crash leaves of a first save. It must not replace what was kept before.
    if (!FileSystem::IsFile(kSavePath) || std::filesystem::is_empty(save, failure)) return;
    std::filesystem::rename(save, FileSystem::RootPath() + kBrokenSavePath, failure);
    if (failure)
        GameLog::Error("GameServices::KeepBrokenSave: can't rename the save file: " + failure.message());
    else
        GameLog::Warning(std::string("GameServices::KeepBrokenSave: the save that can't be read is now ") +
                         kBrokenSavePath);
}

}  // namespace GameServices
