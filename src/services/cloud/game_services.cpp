#include "services/cloud/game_services.h"

#include "core/files/data_file.h"
#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "save/save_file.h"

namespace GameServices {

void LoadGame(const std::function<void(LoadResult, DataStream*)>& callback) {
    DataFile file;
    if (!FileSystem::IsFile(SaveFile::kPath)) return callback(LoadResult::Fail, nullptr);  // a first start
    if (file.Open(SaveFile::kPath, DataFileMode::Read)) return callback(LoadResult::Done, &file);
    GameLog::Error("GameServices::load_local: can't open save file");
    callback(LoadResult::Fail, nullptr);
}

bool SaveGame(const BinaryData& data, double) {
    return SaveFile::Write(data);
}

}  // namespace GameServices
