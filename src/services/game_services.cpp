#include "services/game_services.h"

#include "core/data_file.h"
#include "core/file_system.h"
#include "core/game_log.h"

namespace GameServices {
namespace {

constexpr const char* kSaveDir = "Data";
constexpr const char* kSavePath = "Data/Save.data";

}  // namespace

void LoadGame(const std::function<void(LoadResult, DataStream*)>& callback) {
    DataFile file;
    if (file.Open(kSavePath, DataFileMode::Read)) return callback(LoadResult::Done, &file);
    GameLog::Error("GameServices::load_local: can't open save file");
    callback(LoadResult::Fail, nullptr);
}

bool SaveGame(const BinaryData& data, double) {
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

}  // namespace GameServices
