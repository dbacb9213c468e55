/*
 * Loads a file's bytes into the inherited stream, lets callers work on them in memory, and writes
 * them back as one replacement. The order is Open, reads or writes, Save, Close; without Save the
 * changes are lost. A non-empty path is what marks the file as open, so it is set last. File
 * errors travel as exceptions inside and come out as a log line and false.
 */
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
#include "engine/base/replace_file.h"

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

std::vector<std::uint8_t> read_all(const std::string& path) {
    const File file = open(path, "rb");
    const std::uintmax_t size = std::filesystem::file_size(path);
    if (size > std::numeric_limits<int>::max()) fail(EFBIG);
    std::vector<std::uint8_t> bytes(size);
    // An empty file skips the read. Getting fewer bytes than the size promised counts as an error,
    // so a half-read file never reaches the stream.
    if (size > 0 && std::fread(bytes.data(), 1, size, file.get()) != size) fail(EIO);
    return bytes;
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
        // A file that is there will be replaced as a whole, so it need not be writable.
        if (!exists) open(full_path, "wb");
        // Write ignores the old content even when the file exists. Assigning a whole new stream
        // also puts the caret back to 0, which Clear would not do for an empty one.
        const bool keeps = exists && mode != DataFileMode::Write;
        static_cast<DataStream&>(*this) = keeps ? DataStream(read_all(full_path)) : DataStream();
    } catch (const std::system_error& failure) {
        GameLog::Error("DataFile::Open: can't open file \"" + full_path + "\": " + failure.what());
        return false;
    }
    if (mode == DataFileMode::WriteToEnd) Seek(Length());
    file_path = full_path;
    return true;
}

// The file stays open afterwards, so it can be saved again after further writes.
bool DataFile::Save() {
    if (!IsOpened()) return false;
    try {
        const auto bytes = GetBytes();
        engine::ReplaceFile(file_path, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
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
