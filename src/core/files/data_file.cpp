#include "core/files/data_file.h"

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <limits>
#include <memory>
#include <system_error>
#include <utility>
#include <vector>

#include "core/files/file_system.h"
#include "core/files/game_log.h"

namespace {

struct CloseFile {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, CloseFile>;

[[noreturn]] void fail(int error) {
    throw std::system_error(error, std::generic_category());
}

File open(const std::string& path, const char* mode) {
    File file(std::fopen(path.c_str(), mode));
    if (!file) fail(errno);
    return file;
}

std::vector<std::uint8_t> read_all(const std::string& path, std::FILE* file) {
    const std::uintmax_t size = std::filesystem::file_size(path);
    if (size > std::numeric_limits<int>::max()) fail(EFBIG);
    std::vector<std::uint8_t> bytes(size);
    if (std::fread(bytes.data(), 1, size, file) != size) fail(EIO);
    return bytes;
}

/// Through a second file, since a crash or a full disk must not cost the only save game. The disk isn't asked
/// to sync: the game saves at almost every action.
void replace(const std::string& path, const std::vector<std::uint8_t>& bytes) {
    const std::string fresh = path + ".new";
    try {
        File file = open(fresh, "wb");
        if (std::fwrite(bytes.data(), 1, bytes.size(), file.get()) != bytes.size()) fail(errno);
        if (std::fclose(file.release()) != 0) fail(errno);
        std::filesystem::rename(fresh, path);
    } catch (...) {
        std::error_code ignored;
        std::filesystem::remove(fresh, ignored);
        throw;
    }
}

}  // namespace

bool DataFile::Open(std::string_view path, DataFileMode mode) {
    Close();
    const std::string full_path = FileSystem::RootPath() + std::string(path);
    const bool exists = FileSystem::IsFile(path);
    if (!exists && mode == DataFileMode::Read) {
        GameLog::Error("DataFile::Open: file \"" + full_path + "\" is not exist");
        return false;
    }
    try {
        const File file = open(full_path, !exists ? "wb" : mode == DataFileMode::Read ? "rb" : "r+b");
        const bool keeps = exists && mode != DataFileMode::Write;
        static_cast<DataStream&>(*this) = keeps ? DataStream(read_all(full_path, file.get())) : DataStream();
    } catch (const std::system_error& failure) {
        GameLog::Error("DataFile::Open: can't open file \"" + full_path + "\": " + failure.what());
        return false;
    }
    if (mode == DataFileMode::WriteToEnd) Seek(Length());
    file_path = full_path;
    return true;
}

bool DataFile::Save() {
    if (!IsOpened()) return false;
    try {
        replace(file_path, GetBytes());
    } catch (const std::system_error& failure) {
        GameLog::Message("DataFile:Save:: can't save file to " + file_path + ". Error: " + failure.what());
        return false;
    }
    return true;
}

void DataFile::Close() {
    if (!IsOpened()) return;
    Clear();
    file_path.clear();
}
